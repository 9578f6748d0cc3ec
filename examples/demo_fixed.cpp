// Filters with built-in masks: a picture sharpened, and its edges.
#include "demo.h"

namespace {

// Sharpens a picture in colour, then finds the edges of its grey version in both directions. The
// Sobel results go through one signed image, which is overwritten in each round and scaled to
// bytes for display.
void fixedMasks(Sheet& sheet) {
  const Picture picture = shapesPicture(), sharp(picture.size());
  const kuviSize size = picture.size();
  int32_t bytes = 0;
  CHECK(kuviFilterSharpenBorderGetBufferSize(size, kuvMaskSize3x3, kuvDataType8u, kuvDataType8u, 3, &bytes));
  // The temporary Block lives until the end of the whole statement, so its memory outlasts the
  // call.
  CHECK(kuviFilterSharpenBorder_8u_C3R(picture.pixels, picture.step, sharp.pixels, sharp.step, size, kuvMaskSize3x3,
                                       kuvBorderReplicate, nullptr, Block(bytes).data()));
  sheet.add(sharp, "sharpened");

  // Derivatives have a sign: 0 is shown as middle grey.
  const Grey grey = greyOf(picture), shown(size);
  const Image<int16_t> edges(size);
  CHECK(kuviFilterSobelVertBorderGetBufferSize(size, kuvMaskSize3x3, kuvDataType8u, kuvDataType16s, 1, &bytes));
  for (const auto& [sobel, label] : {std::pair{&kuviFilterSobelVertBorder_8u16s_C1R, "vertical sobel edges"},
                                     std::pair{&kuviFilterSobelHorizBorder_8u16s_C1R, "horizontal sobel edges"}}) {
    CHECK(sobel(grey.pixels, grey.step, edges.pixels, edges.step, size, kuvMaskSize3x3, kuvBorderReplicate, 0,
                Block(bytes).data()));
    // A quarter of the value plus 128: 200 becomes 178 and -200 becomes 78. Edges below -512 or
    // above 508 end at 0 or 255.
    CHECK(kuviScaleC_16s8u_C1R(edges.pixels, edges.step, 0.25, 128, shown.pixels, shown.step, size, kuvHintNone));
    sheet.add(shown, label);
  }
}

const Page page("filters", fixedMasks);

}  // namespace
