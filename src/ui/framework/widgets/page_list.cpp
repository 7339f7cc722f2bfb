/*
 * Registers PageList as a component; its behaviour is inline in its class.
 */
#include "ui/framework/widgets/page_list.h"

REGISTER_COMPONENT(PageList)
