#include "engine/io/Settings.h"

#include <variant>

#include <nlohmann/json.hpp>

#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"
#include "engine/io/Files.h"

namespace engine {

namespace {

using Value = std::variant<int, std::string>;

class Store {
public:
    // The settings of the present data folder.
    static Store& Current() {
        static Store store;
        const Path file = Files::DataFolder() / "settings.json";
        if (store._file != file) store.Open(file);
        return store;
    }

    void Open(const Path& file) {
        _file = file;
        _values.clear();
        _isChanged = false;
        if (!Files::Exists(file)) return;
        try {
            Parse(Files::ReadText(file));
        } catch (const std::exception& error) {
            _values.clear();
            SetAside(error.what());
        }
    }

    const Value* Find(std::string_view key) const {
        const auto found = _values.find(key);
        return found == _values.end() ? nullptr : &found->second;
    }

    void Set(std::string_view key, Value value) {
        const Value* old = Find(key);
        if (old && *old == value) return;
        _values.insert_or_assign(std::string(key), std::move(value));
        _isChanged = true;
    }

    void Delete(std::string_view key) {
        if (_values.erase(key) > 0) _isChanged = true;
    }

    void Save() {
        if (!std::exchange(_isChanged, false)) return;
        nlohmann::ordered_json json = nlohmann::ordered_json::object();
        for (const auto& [key, value] : _values) std::visit([&](const auto& plain) { json[key] = plain; }, value);
        try {
            Files::Write(_file, json.dump(1, ' ', false, nlohmann::json::error_handler_t::replace));
        } catch (const FileError& error) {
            LogError(std::string("The settings cannot be saved: ") + error.what());
        }
    }

private:
    void Parse(const std::string& text) {
        // Copying what is nested goes one call deeper for each bracket, and settings have only one pair.
        const auto json = nlohmann::ordered_json::parse(text, [](int depth, auto, const auto&) {
            if (depth > 1) throw std::runtime_error("it holds more than numbers and texts");
            return true;
        });
        if (!json.is_object()) throw std::runtime_error("it holds no settings");
        for (const auto& [key, value] : json.items()) {
            if (value.is_number_integer())
                _values.insert_or_assign(key, value.get<int>());
            else
                _values.insert_or_assign(key, value.get<std::string>());
        }
    }

    // The user may still want to look for something in it.
    void SetAside(const std::string& reason) {
        const Path aside = _file.native() + ".damaged";
        LogError("The settings are damaged and begin anew; the old file is now " + aside.string() + ". " + reason);
        try {
            Files::Move(_file, aside);
        } catch (const FileError& error) {
            LogError(error.what());
        }
    }

    Path _file;
    OrderedMap<std::string, Value> _values;
    bool _isChanged = false;
};

}  // namespace

bool Settings::Has(std::string_view key) { return Store::Current().Find(key) != nullptr; }

int Settings::GetInt(std::string_view key, int fallback) {
    const Value* value = Store::Current().Find(key);
    const int* number = value ? std::get_if<int>(value) : nullptr;
    return number ? *number : fallback;
}

std::string Settings::GetText(std::string_view key, std::string_view fallback) {
    const Value* value = Store::Current().Find(key);
    const std::string* text = value ? std::get_if<std::string>(value) : nullptr;
    return text ? *text : std::string(fallback);
}

void Settings::SetInt(std::string_view key, int value) { Store::Current().Set(key, value); }
void Settings::SetText(std::string_view key, std::string_view value) { Store::Current().Set(key, std::string(value)); }
void Settings::Delete(std::string_view key) { Store::Current().Delete(key); }
void Settings::Save() { Store::Current().Save(); }
void Settings::Reload() { Store::Current().Open(Files::DataFolder() / "settings.json"); }

}  // namespace engine
