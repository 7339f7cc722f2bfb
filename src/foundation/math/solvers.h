#pragma once

#include <array>
#include <limits>

/// The real roots of an equation. The slots beyond `count` are not numbers.
struct RealRoots {
  static constexpr double kNone = std::numeric_limits<double>::quiet_NaN();

  void Add(double root) { values.at(static_cast<size_t>(count++)) = root; }
  double operator[](size_t slot) const { return values.at(slot); }
  auto begin() const { return values.begin(); }
  auto end() const { return values.begin() + count; }

  std::array<double, 4> values{kNone, kNone, kNone, kNone};
  int count = 0;
};

/// Closed-form solvers. `c0` is the coefficient of the highest power, and must not be 0.
namespace MathUtils {

RealRoots SolveQuadric(double c0, double c1, double c2);
RealRoots SolveCubic(double c0, double c1, double c2, double c3);
RealRoots SolveQuartic(double c0, double c1, double c2, double c3, double c4);
double GetCubicRoot(double value);

}  // namespace MathUtils
