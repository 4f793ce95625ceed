/*
 * Holds the table of what lies beneath each band and joins the shapes found there into one body.
 * The table must be set before the first lookup, because a band without rows throws.
 */
#include "body/joints/Beneath.h"

#include <set>
#include <stdexcept>

#include "body/muscles/Arrangement.h"

namespace sample {

static Coverings& Rows() {
  static Coverings rows;
  return rows;
}

void SetCoverings(Coverings coverings) { Rows() = std::move(coverings); }

Field Beneath(const std::string& band) {
  std::set<std::string> ids;
  // The set drops repeated rows, so each shape is joined once.
  for (auto [row, end] = Rows().equal_range(band); row != end; ++row) ids.insert(row->second);
  if (ids.empty()) throw std::runtime_error("courses/ names nothing that is deep to " + band);
  std::vector<Field> all;
  for (const std::string& id : ids) all.push_back(BeforeVessels(id));
  return JoinAll(all, 0.15f);
}

}  // namespace sample
