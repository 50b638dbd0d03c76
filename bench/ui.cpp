/*
 * Measures what the interface costs: frames over many widgets, laying out text, and making and
 * ending nodes. The measurements share one scene and run in order, so the widgets and text labels
 * that earlier ones leave under root take part in the frames of later ones. The count given to
 * nanoseconds is the number of rounds or characters in one run, so the result is the time for one
 * of them; dividing it by 1,000 gives microseconds.
 */
#include <string>
#include <vector>

#include "bench/bench.h"
#include "engine/clock.h"
#include "engine/loop/main_loop.h"
#include "engine/scenes/scenes.h"
#include "engine/ui/texts/label.h"
#include "engine/ui/widgets/panel.h"
#include "engine/ui/widgets/sprite.h"

using namespace engine;

namespace {

// Adds one piece for every ten characters asked for, so the length is approximate. For 40 the
// offsets are 0, 10, 20 and 30; only 0 is a multiple of 50, which gives one piece with colour tags
// and three plain ones.
std::string chatText(size_t characters) {
  std::string text;
  for (size_t i = 0; i < characters; i += 10) text += i % 50 ? "大家好,谁去副本?x " : "[ff0000]红字[-]hello ";
  return text;
}

const Bench ui{"user interface", [] {
                 Services services;
                 // The clock is held and moved by hand, so every frame gets the same step however
                 // long the measured work takes.
                 the<Clock>().hold();
                 Atlas atlas;
                 atlas.set("icon", {.width = 40, .height = 40});
                 Node& root = the<Scenes>().make("root");
                 root.add<Panel>();
                 auto frame = [] {
                   the<Clock>().advance(0.034);
                   the<MainLoop>().frame();
                 };

                 constexpr int widgetCount = 3000;
                 // Plain pointers to components of nodes under root, so the cells must stay until
                 // the changing frames are measured.
                 std::vector<Sprite*> sprites;
                 std::vector<Label*> labels;
                 for (int i = 0; i < widgetCount / 2; ++i) {
                   Node& cell = root.addChild("cell");
                   sprites.push_back(&cell.add<Sprite>());
                   sprites.back()->setAtlas(&atlas);
                   sprites.back()->setSpriteName("icon");
                   labels.push_back(&cell.addChild("name").add<Label>());
                   labels.back()->setDepth(1);
                   labels.back()->setText("a name");
                 }
                 // The new widgets get their first frame here, outside the idle measurement.
                 frame();
                 constexpr int frames = 100;
                 report("frame with 3,000 widgets, idle",
                        nanoseconds(frames,
                                    [&] {
                                      for (int i = 0; i < frames; ++i) frame();
                                    }) /
                            1000,
                        "us");
                 // Kept outside the measured function, so the number goes on from run to run and a
                 // label never gets the text it already has.
                 int round = 0;
                 report("frame with 3,000 widgets, 300 changed",
                        nanoseconds(frames,
                                    [&] {
                                      for (int i = 0; i < frames; ++i) {
                                        ++round;
                                        // Every tenth of 1,500 labels and the sprite beside it:
                                        // 150 of each, 300 changes a frame.
                                        for (size_t k = 0; k < labels.size(); k += 10) {
                                          labels[k]->setText(std::to_string(round));
                                          sprites[k]->setDepth(round % 2);
                                        }
                                        frame();
                                      }
                                    }) /
                            1000,
                        "us");

                 auto layOut = [&](size_t characters) {
                   std::string text = chatText(characters);
                   Label& label = root.addChild("text").add<Label>();
                   label.setOverflow(Label::Overflow::resizeHeight);
                   label.setWidth(400);
                   return nanoseconds(characters, [&] {
                     label.setText(text);
                     keep(label.height());
                     // Emptied again, so that a repeated run starts from an empty label too.
                     label.setText("");
                   });
                 };
                 // Measured in a statement of its own, because C++ leaves the order open in which
                 // arguments are evaluated. Both figures are per character, so they stay close if
                 // the cost grows in step with the length.
                 double shortText = layOut(1000);
                 compare("laying out 10,000 characters, each", layOut(10000), "with 1,000", shortText);
                 std::string line = chatText(40);
                 report("chat line of 40 characters, made and ended",
                        nanoseconds(1000,
                                    [&] {
                                      Node& chat = root.addChild("chat");
                                      for (int i = 0; i < 1000; ++i) {
                                        Label& label = chat.addChild("line").add<Label>();
                                        label.setOverflow(Label::Overflow::resizeHeight);
                                        label.setWidth(300);
                                        // The number makes each line's text different from the
                                        // others.
                                        label.setText(line + std::to_string(i));
                                        keep(label.height());
                                      }
                                      // Ending the parent ends its 1,000 lines with it. The frame
                                      // after it is inside the measurement, so each line also
                                      // bears a thousandth of a frame.
                                      chat.destroyNow();
                                      frame();
                                    }) /
                            1000,
                        "us");
                 // Not divided, so this one stays in nanoseconds.
                 report("sprite from an atlas, made and ended", nanoseconds(10000, [&] {
                          Node& icons = root.addChild("icons");
                          for (int i = 0; i < 10000; ++i) {
                            Sprite& sprite = icons.addChild("icon").add<Sprite>();
                            sprite.setAtlas(&atlas);
                            sprite.setSpriteName("icon");
                            sprite.takePictureSize();
                          }
                          icons.destroyNow();
                          frame();
                        }));
               }};

}  // namespace
