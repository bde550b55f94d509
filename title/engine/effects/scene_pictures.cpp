/*
 * Shows quads and beams that face the camera, from a small table of pictures. ScenePicturesPrepare
 * first turns each entry into a header and texture coordinates; the two drawing functions then
 * reserve four vertices, build the shape in them and queue it. Without a header or room for
 * vertices, nothing is queued.
 */
#include "title/engine/effects/scene_pictures.h"

#include <algorithm>

#include "title/engine/passes/render_queue.h"

namespace title {
namespace {

QuadPicture readyPictures[kScenePictureCount];

void ShowPicture(int picture, const auto& shape, float depth, int layer, auto build) {
  const auto& [header, coordinates] = readyPictures[picture];
  const std::optional<StreamRecord> vertices = header ? GeomStreamReserve(4) : std::nullopt;
  if (!vertices) return;
  build(*vertices, shape);
  QuadSetTexCoords(*vertices, coordinates);
  RenderQueueDrawObject({.header = header, .firstVertex = vertices->first, .depth = depth, .count = 4}, layer);
}

}  // namespace

void ScenePicturesPrepare() {
  for (int i = 0; i < kScenePictureCount; ++i) {
    const auto& [flags, firstImage, secondImage] = scenePictures[i];
    readyPictures[i] = QuadPictureMake(flags, firstImage, secondImage);
  }
}

void ObjectManagerUseSlot(int picture, const FacingQuad& quad, int layer) {
  ShowPicture(picture, quad, quad.center.z, layer, FacingQuadBuild);
}
// The farther end gives the depth: ends at z -10 and -14 sort the whole beam at -14.
void ObjectManagerUseSlotBeam(int picture, const FacingBeam& beam, int layer) {
  ShowPicture(picture, beam, std::min(+beam.start.z, +beam.end.z), layer, FacingBeamBuild);
}

}  // namespace title
