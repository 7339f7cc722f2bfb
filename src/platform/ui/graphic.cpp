#include "platform/ui/graphic.h"

#include "platform/math/geometry.h"

namespace {

constexpr int kBlurCopies = 16;
constexpr float kBlurCopyAlpha = 0.2f;  // together they are all but opaque
constexpr float kGoldenAngle = 137.5f;

}  // namespace

void Graphic::Draw(Painter& painter) {
  if (color.a <= 0) return;
  const auto saved = painter.Save();
  painter.Tint(color);
  painter.state.blend = blend;
  material.ApplyTo(painter);
  static const int kBlur = Material::PropertyId("_Blur");
  const float blur = material.GetFloat(kBlur);
  if (blur <= 0) return DrawContent(painter, LocalRect());

  // Faint copies, spread evenly over a disc like the seeds of a sunflower.
  painter.Tint(Color::kWhite.WithAlpha(kBlurCopyAlpha));
  for (int i = 0; i < kBlurCopies; ++i) {
    const auto copy = painter.Save();
    painter.Apply(
        Affine::Translation(Math::DirectionAt(i * kGoldenAngle) * blur * std::sqrt((i + 0.5f) / kBlurCopies)));
    DrawContent(painter, LocalRect());
  }
}

REGISTER_COMPONENT(Graphic)
