#include "actors/things/sequence_thing.h"

#include "actors/model/sequence_frame.h"
#include "core/log_once.h"
#include "engine/objects/services.h"
#include "engine/packages/assets.h"
#include "engine/scenes/node.h"
#include "engine/scenes/rotation.h"
#include "engine/space/renderer.h"
#include "engine/stage/flat_shapes.h"

namespace client {

void SequenceThing::onEnterView() {
  if (plane_) return plane_->setActive(true);
  if (const SquenceData* sheet = sqData()) build(*sheet);
}

void SequenceThing::build(const SquenceData& sheet) {
  auto* texture = dynamic_cast<Texture*>(the<Assets>().builtIn().load(sheet.srcCid()));
  if (!texture) return logErrorOnce("There is no built-in texture " + sheet.srcCid());
  auto material = std::make_shared<Material>(the<Assets>().shader("Unlit/Transparent"));
  material->set(Material::mainTexture, Ref<Texture>(texture));

  Node& plane = makePlane(std::to_string(sheet.roleId));
  plane_ = &plane;
  plane.layer = 2;  // which rays ignore
  plane.get<Renderer>()->setMaterial(std::move(material));
  constexpr int planeSize = 10;
  plane.setScale(
      {texture->width / std::max(sheet.col, 1) / planeSize, 1, texture->height / std::max(sheet.row, 1) / planeSize});
  plane.setRotation(rotationBy({0, 0, 180}) * rotationBy({90, 0, 0}));
  plane.setPosition({sheet.px, sheet.py, 0});

  auto& frames = plane.add<SequenceFrame>();
  frames.rowCount = sheet.row;
  frames.colCount = sheet.col;
  frames.fps = sheet.fps;
  frames.animationDic = sheet.animationDic;
}

void SequenceThing::tearDown() {
  if (plane_) plane_->destroy();
  ThingPlayer::tearDown();
}

}  // namespace client
