#include "ui/skin/style.h"

#include <stdexcept>

#include "engine/log.h"
#include "engine/texts/split.h"

namespace client {
namespace {

struct Skin {
  const char* style;
  const char* keys;  // all that show this sprite
  const char* value;
};
constexpr Skin skins[] = {
    {"Button", "upSkin disabledSkin overSkin", "ui_common_button_001_n"},
    {"Button", "downSkin selectedUpSkin", "ui_common_button_001_p"},
    {"add", "upSkin downSkin overSkin", "ui_common_button_006_n"},
    {"sub", "upSkin downSkin overSkin", "ui_common_button_007_n"},
    {"DisButtonzhaomu", "upSkin downSkin disabledSkin overSkin selectedUpSkin", "ui_common_button_001_d"},
    {"Btn013", "upSkin downSkin disabledSkin overSkin selectedUpSkin", "ui_common_button_013"},
    {"Button2", "upSkin downSkin overSkin", "button_xiao"},
    {"Button3", "upSkin downSkin overSkin", "ui_common_button_005_n"},
    {"Button4", "upSkin downSkin disabledSkin overSkin selectedUpSkin", "ui_common_button_001_p"},
    {"ButtonChangeName", "upSkin downSkin overSkin", "ui_common_icon_01"},
    {"Button_yellow", "upSkin overSkin", "btn_yellow_default"},
    {"Button_yellow", "downSkin selectedUpSkin", "btn_yellow_select"},
    {"Button_yellow", "disabledSkin", "btn_yellow_enabled"},
    {"ButtonEquip", "upSkin downSkin disabledSkin overSkin selectedUpSkin", "chatInput"},
    {"TabButton", "tabUpSkin", "ui_common_tab_04"},
    {"TabButton", "tabDownSkin tabdisabledSkin", "ui_common_tab_04_s"},
    {"Button_login", "upSkin", "btnBlue_bg"},
    {"Button_login", "downSkin disabledSkin overSkin selectedUpSkin", "btnGreen_bg"},
    {"Button_red", "upSkin downSkin disabledSkin overSkin selectedUpSkin", "button_bg_red"},
    {"ButtonSwitch", "upSkin downSkin disabledSkin overSkin", "buttonListNormal"},
    {"ButtonSwitch", "selectedUpSkin", "buttonListSelected"},
    {"ButtonRedSwitch", "upSkin downSkin disabledSkin overSkin", "buttonRedListNormal"},
    {"ButtonRedSwitch", "selectedUpSkin", "buttonListSelected"},
    {"ButtonPetGrowUp", "upSkin selectedUpSkin overSkin", "petPromote"},
    {"ButtonPetGrowUp", "downSkin", "petPromotePress"},
    {"ButtonPetGrowUp", "disabledSkin", "petPromoteDisable"},
    {"ButtonHook", "upSkin disabledSkin overSkin", "hookrange1"},
    {"ButtonHook", "downSkin selectedUpSkin", "hookrange2"},
    {"ButtonDot", "upSkin downSkin disabledSkin overSkin", "btnDotNormal"},
    {"ButtonDot", "selectedUpSkin", "btnDotSelected"},
    {"ButtonTask", "upSkin downSkin selectedUpSkin disabledSkin overSkin", "task_btn_icon2"},
    {"closeButton1", "upSkin downSkin overSkin", "ui_common_control_044"},
    {"closeButton", "upSkin downSkin overSkin", "ui_common_button_002_n"},
    {"closeButton2", "upSkin downSkin selectedUpSkin disabledSkin overSkin", "ui_common_button_005_n"},
    {"closeBtn", "upSkin overSkin", "closebtn_up"},
    {"closeBtn", "downSkin", "closebtn_press"},
    {"skipButton", "upSkin downSkin overSkin", "skip1"},
    {"skipButton2", "upSkin downSkin overSkin", "skip2"},
    {"tab03", "upSkin overSkin", "ui_common_tab_03"},
    {"tab03", "downSkin selectedUpSkin", "ui_common_tab_03_s"},
    {"moneyLabel", "gold", "money_3"},
    {"moneyLabel", "copper", "money_1"},
    {"moneyLabel", "bindgold", "money_2"},
    {"moneyLabel", "bindcopper", "money_0"},
    {"ToggleButton", "upSkin", "TabbedPane_top_tab_defaultImage"},
    {"ToggleButton", "downSkin selectedSkin", "TabbedPane_top_tab_pressedImage"},
    {"ToggleButton", "overSkin", "TabbedPane_top_tab_rolloverImage"},
    {"TabbedPane", "tabGap", "5"},
    {"TabbedPane", "contentRoundImage", "ui_common_control_009"},
    {"TabbedPane", "upSkin overSkin", "ui_common_button_001_n"},
    {"TabbedPane", "downSkin selectedSkin", "ui_common_button_001_p"},
    {"CheckBox", "upSkin", "ui_common_progress_003_b"},
    {"CheckBox", "downSkin", "CheckBox_pressedImage"},
    {"CheckBox", "overSkin", "CheckBox_rolloverImage"},
    {"CheckBox", "disabledSkin", "CheckBox_disabledImage"},
    {"CheckBox", "selectedUpSkin", "ui_common_progress_003_f"},
    {"CheckBox", "selectedDownSkin", "CheckBox_pressedSelectedImage"},
    {"CheckBox", "selectedOverSkin", "CheckBox_rolloverSelectedImage"},
    {"CheckBox", "selectedDisabledSkin", "CheckBox_disabledSelectedImage"},
    {"CheckBox_sp", "upSkin", "CheckBox_defaultImage_sp"},
    {"CheckBox_sp", "downSkin", "CheckBox_pressedImage"},
    {"CheckBox_sp", "overSkin", "CheckBox_rolloverImage"},
    {"CheckBox_sp", "disabledSkin", "CheckBox_disabledImage"},
    {"CheckBox_sp", "selectedUpSkin", "equip_sp"},
    {"CheckBox_sp", "selectedDownSkin", "CheckBox_pressedSelectedImage"},
    {"CheckBox_sp", "selectedOverSkin", "CheckBox_rolloverSelectedImage"},
    {"CheckBox_sp", "selectedDisabledSkin", "CheckBox_disabledSelectedImage"},
    {"CheckDots", "normal", "btnDotNormal"},
    {"CheckDots", "selected", "btnDotSelected"},
    {"RadioButton", "upSkin", "btnDotNormal"},
    {"RadioButton", "selectedUpSkin", "btnDotSelected"},
    {"ProgressBar", "trackSkin", "progressBar_bg1"},
    {"ProgressBar", "barSkin", "progressBar_fg2"},
    {"CustomProgressBarBg", "trackSkin", "customprogressBar_bg1"},
    {"CustomProgressBarBg", "barSkin", "progressBar_fg2"},
    {"ProgressBarBg_sp", "trackSkin", "customprogressBar_bg1"},
    {"ProgressBarBg_sp", "barSkin", "progressBar_sp"},
    {"ProgressBarBg_sp2", "trackSkin", "customprogressBar_bg2"},
    {"ProgressBarBg_sp2", "barSkin", "progressBar_sp2"},
    {"ProgressBarGreen", "trackSkin", "ui_common_progress_001_b_02"},
    {"ProgressBarGreen", "barSkin", "ui_common_progress_001_f"},
    {"ProgressBarOrange", "trackSkin", "TaskprogressBar_bg1"},
    {"ProgressBarOrange", "barSkin", "TaskprogressBar_fg2"},
    {"ProgressBarHp", "trackSkin", "progressBar_bg2"},
    {"ProgressBarHp", "barSkin", "progressBar_fg4"},
    {"ProgressBarEnergy", "trackSkin", "progressBar_bg2"},
    {"ProgressBarEnergy", "barSkin", "progressBar_fg5"},
    {"ProgressBarExp", "trackSkin", "progressBar_bg2"},
    {"ProgressBarExp", "barSkin", "progressBar_fg6"},
    {"ProgressBarExp2", "trackSkin", "ui_common_progress_001_b_02"},
    {"ProgressBarExp2", "barSkin", "ui_common_progress_001_f"},
    {"ProgressBarGreenFac", "FacSkin", "ProgressBarGreen"},
    {"ProgressBarRedFac", "FacSkin", "ProgressBarRed"},
    {"ComboBox", "inputSkin", "ComboBox_defaultImage"},
    {"ComboBox", "listSkin", "alert_bg"},
    {"TextInput", "upSkin", "ui_common_control_012"},
    {"TextInput", "disabledSkin", "CheckBox_defaultImage2"},
    {"TextInput2", "upSkin", "ui_common_control_049"},
    {"TextInput3", "upSkin", "inputbg_sp"},
    {"TextInput4", "upSkin", "factionBtnbg"},
    {"TextInputBG", "upSkin", "ui_common_control_011"},
    {"TextInput1", "upSkin", "ui_common_control_023"},
    {"NumberInput", "upSkin overSkin downSkin", "ui_menpai_widget_003"},
    {"openboxBtn", "upSkin downSkin disabledSkin overSkin", "openBoxIntroormal"},
    {"openboxBtn", "selectedUpSkin", "openBoxIntroSeleted"},
    {"Button_sp1", "upSkin downSkin disabledSkin overSkin selectedUpSkin", "button_sp1"},
    {"Button_sp2", "upSkin downSkin disabledSkin overSkin selectedUpSkin", "button_sp2"},
    {"Button_sp3", "upSkin downSkin disabledSkin overSkin selectedUpSkin", "button_sp3"},
    {"Button_sp4", "upSkin downSkin disabledSkin overSkin selectedUpSkin", "finishAllButtonBg"},
    {"ButtonSwitch1", "upSkin downSkin disabledSkin overSkin", "ui_common_tab_01"},
    {"ButtonSwitch1", "selectedUpSkin", "ui_common_tab_01_s"},
    {"ButtonSwitch2", "upSkin downSkin disabledSkin overSkin", "ui_common_tab_02"},
    {"ButtonSwitch2", "selectedUpSkin", "ui_common_tab_02_s"},
    {"ButtonFastFinish", "upSkin downSkin selectedUpSkin disabledSkin overSkin", "fastfinishbutton"},
    {"ButtonAbandon", "upSkin downSkin selectedUpSkin disabledSkin overSkin", "abandonbutton"},
    {"ButtonFinish", "upSkin downSkin selectedUpSkin disabledSkin overSkin", "fastfinishbutton2"},
};

}  // namespace

void Style::init() {
  if (!sprites_.empty()) return;
  for (const Skin& skin : skins) {
    for (auto& key : split(skin.keys, ' ')) sprites_[skin.style][key] = skin.value;
  }
}

std::string Style::getKey(std::string_view name, std::string_view key) { return fmt::format("{}.{}", name, key); }

void Style::push(const std::string& name, const std::string& key, std::string val) {
  init();
  if (!sprites_[name].try_emplace(key, std::move(val)).second) {
    throw std::invalid_argument("there is already a skin " + getKey(name, key));
  }
}

const std::string& Style::getValue(std::string_view name, std::string_view key) {
  if (auto* value = find(name, key)) return *value;
  throw std::out_of_range("there is no skin " + getKey(name, key));
}

const std::string* Style::spriteOf(std::string_view name, std::string_view key) {
  auto* sprite = find(name, key);
  if (!sprite && reported_.insert(getKey(name, key)).second) logError("There is no skin {}", getKey(name, key));
  return sprite;
}

const std::string* Style::find(std::string_view name, std::string_view key) {
  init();
  auto style = sprites_.find(name);
  if (style == sprites_.end()) return nullptr;
  auto value = style->second.find(key);
  return value == style->second.end() ? nullptr : &value->second;
}

}  // namespace client
