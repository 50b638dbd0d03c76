/*
 * Turns ids of wings, cloaks, talismans and artefacts into model paths. Each getter finds the row
 * in its own table, takes the cell that names the model and hands it to pathOfModel, which joins
 * it to the monster folder or logs the gap.
 */
#include "records/things/an_category.h"

#include <fmt/format.h>

#include "core/environment/resource_common.h"
#include "core/log_once.h"
#include "core/tables/cells.h"
#include "core/tables/config_manager.h"

namespace client {
namespace {

Json rowOf(const char* table, int id) { return entryIn(the<ConfigManager>().table(table), id); }

// `wanted` only serves the message. Callers pass a temporary string, which lives until this call
// returns, so the view must not be kept.
std::string pathOfModel(const Json& cell, std::string_view wanted) {
  if (std::string name = cell.toText(); !name.empty()) return ResourceCommon::Join({AnCategory::MONSTER, name});
  logErrorOnce(fmt::format("The tables name no model for the {}", wanted));
  return "";
}

}  // namespace

std::string AnCategory::GetWingModelPath(int wingId) {
  return pathOfModel(rowOf("wing", wingId)["srcId"], fmt::format("wing {}", wingId));
}

std::string AnCategory::GetPiFengModelPath(int clothId) {
  return pathOfModel(rowOf("cloak_model", clothId)["model"], fmt::format("cloak {}", clothId));
}

std::string AnCategory::GetTalismanModelPath(int talismanID, int talismanGrade) {
  // Here srcId holds one model per grade instead of a single name, so the grade picks the entry
  // before the path is built.
  return pathOfModel(entryIn(rowOf("talisman", talismanID)["srcId"], talismanGrade),
                     fmt::format("talisman {} of grade {}", talismanID, talismanGrade));
}

std::string AnCategory::GetXianQiModelPath(int xianqiId) {
  return pathOfModel(rowOf("masterpiece", xianqiId)["srcId"], fmt::format("artefact {}", xianqiId));
}

}  // namespace client
