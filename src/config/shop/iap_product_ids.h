#pragma once

/// The products that the code knows by name. The shop table has all the rest.
namespace IAPProductIds {

inline constexpr char MonthlyPack[] = "monthly_pack_0";
/// While it runs, battles pay more coins.
inline constexpr char SpecialMonthlyPack[] = "monthly_pack_1";

}  // namespace IAPProductIds
