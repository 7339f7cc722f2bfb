/*
 * Finds real roots by dividing through by the leading coefficient, shifting the variable to remove
 * the second-highest power, and solving what is left. The quartic takes one root of a helper cubic
 * and splits into two quadratics, so the solvers build on each other. Roots come back in no sorted
 * order, and the quadratic and cubic solvers list a repeated root once.
 */
#include "foundation/math/solvers.h"

#include <cmath>
#include <numbers>

namespace {

RealRoots Shifted(RealRoots roots, double shift) {
  // This runs over all four slots, which is harmless because an unused one stays not a number.
  for (double& root : roots.values) root -= shift;
  return roots;
}

}  // namespace

double MathUtils::GetCubicRoot(double value) { return std::cbrt(value); }

RealRoots MathUtils::SolveQuadric(double c0, double c1, double c2) {
  const double p = c1 / (2 * c0);
  // For x^2 - 3x + 2, p is -1.5 and the discriminant 0.25, so the roots are 0.5 + 1.5 = 2 and -0.5
  // + 1.5 = 1.
  const double discriminant = p * p - c2 / c0;
  RealRoots roots;
  if (discriminant >= 0) roots.Add(std::sqrt(discriminant) - p);
  if (discriminant > 0) roots.Add(-std::sqrt(discriminant) - p);
  return roots;
}

// Cardano's formula, after substituting x = y - a/3 to remove the square.
RealRoots MathUtils::SolveCubic(double c0, double c1, double c2, double c3) {
  const double a = c1 / c0, b = c2 / c0, c = c3 / c0;
  const double p = (b - a * a / 3) / 3;
  const double q = (2.0 / 27 * a * a * a - a * b / 3 + c) / 2;
  const double discriminant = q * q + p * p * p;
  RealRoots roots;
  if (discriminant == 0) {
    // A root repeats here. For x^3 - 3x + 2, p is -1 and q is 1, so u is -1 and the roots are -2
    // and 1. When q is 0 too, all three coincide.
    const double u = GetCubicRoot(-q);
    roots.Add(2 * u);
    if (q != 0) roots.Add(-u);
  } else if (discriminant < 0) {
    // A negative discriminant forces p below 0, so both square roots here are of positive numbers.
    const double phi = std::acos(-q / std::sqrt(-p * p * p)) / 3;
    const double t = 2 * std::sqrt(-p);
    roots.Add(t * std::cos(phi));
    roots.Add(-t * std::cos(phi + std::numbers::pi / 3));
    roots.Add(-t * std::cos(phi - std::numbers::pi / 3));
  } else {
    roots.Add(GetCubicRoot(std::sqrt(discriminant) - q) - GetCubicRoot(std::sqrt(discriminant) + q));
  }
  return Shifted(roots, a / 3);
}

// Ferrari's method, after substituting x = y - a/4 to remove the cube.
RealRoots MathUtils::SolveQuartic(double c0, double c1, double c2, double c3, double c4) {
  const double a = c1 / c0, b = c2 / c0, c = c3 / c0, d = c4 / c0;
  const double p = -3.0 / 8 * a * a + b;
  const double q = a * a * a / 8 - a * b / 2 + c;
  const double r = -3.0 / 256 * a * a * a * a + a * a * b / 16 - a * c / 4 + d;
  RealRoots roots;
  if (r == 0) {
    // y (y^3 + p y + q) = 0. The cubic has the root 0 itself exactly when q is 0.
    roots = SolveCubic(1, 0, p, q);
    if (q != 0) roots.Add(0);
    return Shifted(roots, a / 4);
  }
  // A cubic has at least one real root, so slot 0 is filled.
  const double z = SolveCubic(1, -p / 2, -r, r * p / 2 - q * q / 8)[0];
  const double uSquared = z * z - r, vSquared = 2 * z - p;
  if (uSquared < 0 || vSquared < 0) return roots;
  const double u = std::sqrt(uSquared);
  // The two factors multiply back to the quartic only if 2uv equals q. As u is not negative, v has
  // to carry the sign of q.
  const double v = q < 0 ? -std::sqrt(vSquared) : std::sqrt(vSquared);
  roots = SolveQuadric(1, v, z - u);
  for (const double root : SolveQuadric(1, -v, z + u)) roots.Add(root);
  return Shifted(roots, a / 4);
}
