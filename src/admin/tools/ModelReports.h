// Small tools that tell about a model in the log, or name its objects. A scene file puts them onto a node.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"

namespace atlas {

// Does its work once in the frame after `start` was set, and clears it.
class StartedTool : public engine::Component {
public:
    bool start = false;

    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(StartedTool, (engine::Component), (start), (), ())

protected:
    virtual void Run() = 0;
};

// How far the body is from the camera, and which of the files that were asked for are missing.
class ModelChecker : public StartedTool {
public:
    engine::Ref<engine::Node> ParentObject;
    std::string output;
    // The bones that are expected to have none. Scenes may set them; the check does not look at them.
    std::vector<std::string> NoSurfaces{"concha nasi inferior 1", "concha nasi inferior 2", "os nasale 1",
                                        "os nasale 2"};
    std::vector<std::string> NoParts = NoSurfaces;

    void CheckFile(std::string_view filePath, std::string_view errorMessage);  // a resource, without its ending

    BOOST_DESCRIBE_CLASS(ModelChecker, (StartedTool), (ParentObject, output, NoSurfaces, NoParts), (), ())

private:
    void Run() override;
};

// How many children its object has.
class ChilrenCount : public StartedTool {
    void Run() override;

    BOOST_DESCRIBE_CLASS(ChilrenCount, (StartedTool), (), (), ())
};

// Appends to the name of each child that of its material.
class MakeMaterialAsSuffix : public StartedTool {
public:
    static constexpr std::string_view Suffix = "  XXX";  // stands between the two

    engine::Ref<engine::Node> ParentObject;

    BOOST_DESCRIBE_CLASS(MakeMaterialAsSuffix, (StartedTool), (ParentObject), (), ())

private:
    void Run() override;
};

// The children that were named so, as a table of name and material.
class ExportListOfChildren : public StartedTool {
public:
    engine::Ref<engine::Node> ParentObject;

    BOOST_DESCRIBE_CLASS(ExportListOfChildren, (StartedTool), (ParentObject), (), ())

private:
    void Run() override;
};

// The name of the texture that its object wears at the start.
class CheckTextureName : public engine::Component {
public:
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(CheckTextureName, (engine::Component), (), (), ())
};

// Scenes may carry these three; they have no effect.
class VideoMaker : public engine::Component {
    BOOST_DESCRIBE_CLASS(VideoMaker, (engine::Component), (), (), ())
};

class ModelRenaming : public engine::Component {
    BOOST_DESCRIBE_CLASS(ModelRenaming, (engine::Component), (), (), ())
};

class FileExport : public engine::Component {
public:
    bool done = false;

    void OnUpdate() override { done = true; }

    BOOST_DESCRIBE_CLASS(FileExport, (engine::Component), (done), (), ())
};

}  // namespace atlas
