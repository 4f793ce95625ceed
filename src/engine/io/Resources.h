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

#include "engine/fields/TypeInfo.h"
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
    // Kinds: TextAsset, BytesAsset, Sound; drawing adds Texture, Material, Mesh, ... Every other described class is
    // read from a JSON file.
    template <class T>
    static std::shared_ptr<T> Load(std::string_view path) {
        return std::static_pointer_cast<T>(LoadAny(typeid(T), path, RecordType<T>()));
    }
    static std::shared_ptr<void> LoadAny(std::type_index type, std::string_view path, const TypeInfo* record = nullptr);
    static bool Exists(std::type_index type, std::string_view path);

    // A kind of resource: its file endings, most wanted first, and how a file becomes an object. What is wrong with a
    // file is thrown, and logged by the caller.
    struct Kind {
        std::vector<std::string> endings;  // ".png"
        std::function<std::shared_ptr<void>(const Path& file, std::string_view path)> load;
        // For kinds whose objects are ready or lie within the file of another kind; then the others are not used.
        std::function<std::shared_ptr<void>(std::string_view path)> make;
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
    // Why a file that is there cannot be used; empty when there is none.
    static std::string WhyRefused(std::string_view path, const std::vector<std::string>& endings);

    static void ReleaseUnused();
    static int LoadCount();  // files read so far; tests compare it

private:
    template <class T>
    static const TypeInfo* RecordType() {
        if constexpr (boost::describe::has_describe_members<T>::value)
            return &TypeInfo::Of<T>();
        else
            return nullptr;
    }
};

}  // namespace engine
