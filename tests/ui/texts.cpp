#include "core/texts/text_tween_define.h"
#include "engine/ui/texts/label.h"
#include "kit_stage.h"
#include "ui/data_utils.h"
#include "ui/texts/rich_utility.h"

using namespace client;

namespace {

struct Texts : testing::Test {
  Texts() { label.setSpacing({2, 0}); }
  RichUtility::Pieces cut(const char* text, int first, int others) {
    return RichUtility::GatTextByLength(label, text, first, others);
  }
  KitStage stage;
  Label& label = stage.root.addChild("label").add<Label>();
};

TEST_F(Texts, AreMeasuredOnOneLine) {
  label.shareSettings();
  EXPECT_EQ(RichUtility::CustomCalculatePrintedSize("a"), 10);
  EXPECT_EQ(RichUtility::CustomCalculatePrintedSize("[ff0000]a中\n[-]"), 32);
  EXPECT_EQ(RichUtility::CustomCalculatePrintedSize("\n"), 0);
  EXPECT_EQ(RichUtility::GetAllLine("a\\nb\n"), (std::vector<std::string>{"a", "b", ""}));
}

TEST_F(Texts, AreCutToFit) {
  using List = std::vector<std::string>;
  EXPECT_EQ(cut("abcdef", 25, 35).texts, (List{"ab", "cde", "f"}));
  auto pieces = cut("中文字", 15, 45);
  EXPECT_FALSE(pieces.continueLine);
  EXPECT_EQ(pieces.texts, (List{"中文", "字"}));
  EXPECT_EQ(cut("中a", 100, 5).texts, List{"中a"});
  EXPECT_EQ(cut("中文", 5, 5).texts, (List{"中", "文"}));
}

TEST(SmallTexts, FollowTheirForms) {
  EXPECT_EQ(DataUtils::ToMoneyForm(5), "05");
  EXPECT_EQ(DataUtils::ToMoneyForm(0), "00");
  EXPECT_EQ(DataUtils::ToMoneyForm(-1234567), "-1,234,567");
  EXPECT_EQ(DataUtils::ToMoneyForm(123456), "123,456");
  EXPECT_EQ(DataUtils::UrlEncode("a\n"), "%61%0a");
  EXPECT_EQ(TextTweenDefine::getSpriteType(4), "ui_piaozi_pet_");
  EXPECT_EQ(TextTweenDefine::getSpriteType(12), "");
}

}  // namespace
