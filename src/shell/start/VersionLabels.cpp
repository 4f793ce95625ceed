/*
 * Fills labels once, at their start, with the version that the device facts give; one of the two
 * classes adds what the build manifest holds.
 */
#include "shell/start/VersionLabels.h"

#include "engine/app/Device.h"
#include "engine/base/Text.h"
#include "engine/io/Resources.h"
#include "engine/ui/Label.h"

namespace atlas {

REGISTER_CLASS(DisplayVersion);
REGISTER_CLASS(CurrentVersionLabel);

namespace {

struct BuildManifest {
    // Optional, so that a build number of 0 is still shown while a missing one is not.
    std::optional<int> buildNumber;
    std::string buildStartTime;
    std::string scmCommitId;
};
BOOST_DESCRIBE_STRUCT(BuildManifest, (), (buildNumber, buildStartTime, scmCommitId))

}  // namespace

void DisplayVersion::OnStart() {
    const std::string text = Pre + engine::Device::Facts().version + Post;
    if (_text) _text->SetText(text);
    if (_richText) _richText->SetText(text);
}

void CurrentVersionLabel::OnStart() {
    auto manifest = engine::Resources::Load<BuildManifest>("build-manifest");
    // An empty manifest stands in for a missing one, so the lines below need no second case.
    if (!manifest) manifest = std::make_shared<BuildManifest>();
    // Version 2.1 with build number 57 gives "v2.1 u57", followed by the start time and the
    // commit, each on its own line if it isn't empty.
    std::string text = "v" + engine::Device::Facts().version + " ";
    if (manifest->buildNumber) text += "u" + std::to_string(*manifest->buildNumber);
    for (const std::string* line : {&manifest->buildStartTime, &manifest->scmCommitId})
        if (!line->empty()) text += "\n" + *line;
    if (auto* label = Get<engine::Label>()) label->SetText(text);
}

}  // namespace atlas
