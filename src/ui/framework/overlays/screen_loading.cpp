/*
 * Registers the loading cover and the spinner activity as components.
 */
#include "ui/framework/overlays/screen_loading.h"

REGISTER_COMPONENT(ScreenLoading)
REGISTER_COMPONENT(LoadingIndicator)
