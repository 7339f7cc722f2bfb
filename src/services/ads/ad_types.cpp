/*
 * Puts the fields of an impression into one text, ending with revenue and currency.
 */
#include "services/ads/ad_types.h"

#include "platform/text/format.h"

std::string ImpressionData::ToString() const {
  return Format("Impression Data: {0} {1} {2} {3} {4} {5} {6}", AdPlatform, AdNetwork, AdUnit, AdFormat, AdPlacement,
                Revenue, Currency);
}
