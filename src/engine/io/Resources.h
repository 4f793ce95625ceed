// What is shipped with the program, loaded by path without extension ("db/somavista", "Materials/selected"). While
// somebody holds a resource, the same path gives the same object. A path that is missing, leads outside the resource
// folders, or holds something else gives none.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/base/Async.h"
#include "engine/io/Files.h"

namespace engine {

// Plain text and plain bytes as resources.
struct TextAsset {
    std::string name;
    std::string text;
};
struct BytesAsset {
    std::string name;
    Bytes bytes;
};

class Resources {
public:
    // Kinds: TextAsset, BytesAsset, Sound, described records from JSON; drawing adds Texture, Material, Mesh, ...
    template <class T>
    static std::shared_ptr<T> Load(std::string_view path) {
        return std::static_pointer_cast<T>(LoadAny(typeid(T), path));
    }
    template <class T>
    static std::shared_ptr<AsyncResult<std::shared_ptr<T>>> LoadInBackground(std::string_view path);
    static std::shared_ptr<void> LoadAny(std::type_index kind, std::string_view path);
    static bool Exists(std::type_index kind, std::string_view path);

    // A kind of resource: its file endings, most wanted first, and how a file becomes an object.

    struct Kind {
        std::vector<std::string> endings;  // ".png"
        std::function<std::shared_ptr<void>(const Path& file, std::string_view path)> load;
    };
    template <class T>
    static bool AddKind(Kind kind) {
        AddKind(typeid(T), std::move(kind));
        return true;
    }
    static void AddKind(std::type_index type, Kind kind);

    // The folders that are searched, in order: the sample or the user's own content, then the assets.
    static const std::vector<Path>& Folders();
    static void SetFolders(std::vector<Path> folders);
    // The file behind a path with one of the endings; exact letter case first, then any. Empty when there is none.
    static Path FindFile(std::string_view path, const std::vector<std::string>& endings);

    static void ReleaseUnused();
    static int LoadCount();  // files read so far; tests compare it
};

template <class T>
std::shared_ptr<AsyncResult<std::shared_ptr<T>>> Resources::LoadInBackground(std::string_view path) {
    auto result = std::make_shared<AsyncResult<std::shared_ptr<T>>>();
    Background::Run([result, path = std::string(path)]() -> Background::Delivery {
        return [result, path] { result->FinishWith(Load<T>(path)); };
    });
    return result;
}

}  // namespace engine
