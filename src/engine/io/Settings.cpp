#include "engine/io/Settings.h"

#include <variant>

#include <nlohmann/json.hpp>

#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Text.h"
#include "engine/io/Files.h"

namespace engine {

namespace {

using Json = nlohmann::ordered_json;
using Value = std::variant<int, std::string, Json>;  // the last for what is neither, and only kept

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
        _isChanged = _hasFailed = false;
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

    bool Save() {
        if (!_isChanged) return true;
        Json json = Json::object();
        for (const auto& [key, value] : _values) std::visit([&](const auto& plain) { json[key] = plain; }, value);
        try {
            Files::Write(_file, json.dump(1, ' ', false, Json::error_handler_t::replace));
            _isChanged = _hasFailed = false;
        } catch (const FileError& error) {
            if (!std::exchange(_hasFailed, true))
                LogError(std::string("The settings cannot be saved for now: ") + error.what());
        }
        return !_isChanged;
    }

private:
    void Parse(const std::string& text) {
        // Copying what is nested goes one call deeper for each bracket.
        constexpr int MaxDepth = 50;
        const Json json = Json::parse(text, [](int depth, auto, const auto&) {
            if (depth > MaxDepth) throw std::runtime_error("it is nested too deeply");
            return true;
        });
        if (!json.is_object()) throw std::runtime_error("it holds no settings");
        for (const auto& [key, value] : json.items()) _values.insert_or_assign(key, Read(key, value));
    }

    static Value Read(const std::string& key, const Json& value) {
        if (value.is_string()) return value.get<std::string>();
        if (value.is_number_integer() && value == value.get<int>()) return value.get<int>();
        LogWarning("The setting " + key + " is neither a text nor a small whole number, and is passed over.");
        return value;
    }

    // The user may still want to look for something in it.
    void SetAside(const std::string& reason) {
        Path aside = _file.native() + ".damaged";
        for (int number = 2; Files::Exists(aside); ++number) aside = _file.native() + ".damaged" + ToText(number);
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
    bool _hasFailed = false;  // since the last time that it was written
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
bool Settings::Save() { return Store::Current().Save(); }
void Settings::Reload() { Store::Current().Open(Files::DataFolder() / "settings.json"); }

}  // namespace engine
