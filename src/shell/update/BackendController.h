// Replaces the content database by one that a web service exports, while the program runs. The next start has the
// built-in content again. The service's address is the setting "ContentBackend"; without one nothing is downloaded.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/Component.h"

namespace engine {
class WebRequest;
}

namespace atlas {

class BackendController : public engine::Component {
public:
    // The exports of the service; a name is the last part of its address.
    enum class DBUpdateType {
        localization,
        questions,
        regions,
        body_extensions,
        nervous_content,
        venous_content,
        arterial_content,
        digestive_content,
        generalanatomy_content,
        respiratory_content,
        urinary_content,
        muscular_content,
        connective_content,
        skeletal_content,
        skeletal_parts_hierarchy,
        object_hierarchy,
        io_hierarchy,
        cns_content,
        endocryn_content,
        sensory_content,
        lymphatic_content,
        sex,
    };
    BOOST_DESCRIBE_NESTED_ENUM(DBUpdateType, localization, questions, regions, body_extensions, nervous_content,
                               venous_content, arterial_content, digestive_content, generalanatomy_content,
                               respiratory_content, urinary_content, muscular_content, connective_content,
                               skeletal_content, skeletal_parts_hierarchy, object_hierarchy, io_hierarchy, cns_content,
                               endocryn_content, sensory_content, lymphatic_content, sex)

    static constexpr std::string_view DatabaseUrlPath = "services/db/download_from_drive";
    static std::string HostName();  // empty when none is set
    static std::string GetDatabaseUrl(DBUpdateType type);

    static BackendController* Instance();
    void Initialize();

    void OnUpdateDatabase();  // of the menus: starts over, if the user agrees, and downloads
    void ClickedOnUpdateDatabaseButton();
    // The extra message says what kept the new database from being installed; empty when it is there.
    using OnFinished = std::function<void(const engine::WebRequest& request, const std::string& extraMessage)>;
    void DownloadDatabase(OnFinished onFinished);

    // 0 when there is no status, or none that can be read.
    static int GetResponseCode(const engine::WebRequest& request);
    static int parseResponseCode(std::string_view statusLine);

    BOOST_DESCRIBE_CLASS(BackendController, (engine::Component), (OnUpdateDatabase), (), ())
};

}  // namespace atlas
