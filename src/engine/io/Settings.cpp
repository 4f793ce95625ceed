/*
 * Keeps settings in memory and stores them as one JSON object, settings.json in the data folder.
 * Store::Current() reads the file whenever the folder differs from that of the last call. Set and
 * Delete alter _values and note the key in _changed; Save takes in the file as it stands now, lays
 * the noted keys over it and writes the whole. _asRead marks the file last read or written, so
 * that an unchanged one is not parsed again.
 */
#include "engine/io/Settings.h"

#include <variant>

#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Text.h"
#include "engine/fields/PlainJson.h"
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
        // Opening clears _changed, so what was not saved for the old folder is dropped; call Save
        // before the folder changes.
        if (store._file != file) store.Open(file);
        return store;
    }

    void Open(const Path& file) {
        _file = file;
        _values.clear();
        _changed.clear();
        _hasFailed = false;
        _asRead.reset();
        TakeOver();
    }

    // Several programs may share the folder: each writes only what it has changed.
    void Refresh() {
        if (!Files::IsFolder(_file)) TakeOver();  // else the write will fail, and say so
    }

    // The pointer leads into _values, so use it before the next change or refresh.
    const Value* Find(std::string_view key) const {
        const auto found = _values.find(key);
        return found == _values.end() ? nullptr : &found->second;
    }

    void Set(std::string_view key, Value value) {
        const Value* old = Find(key);
        // An equal value is not noted as changed, so setting the same thing in every frame causes
        // no writing.
        if (old && *old == value) return;
        _values.insert_or_assign(std::string(key), std::move(value));
        _changed.insert(std::string(key));
    }

    void Delete(std::string_view key) {
        if (_values.erase(key) > 0) _changed.insert(std::string(key));
    }

    bool Save() {
        if (_changed.empty()) return true;
        Refresh();
        Json json = Json::object();
        for (const auto& [key, value] : _values) std::visit([&](const auto& plain) { json[key] = plain; }, value);
        try {
            // Without the replacing handler, dump throws on text that is not valid UTF-8, and the
            // catch below takes only FileError.
            Files::Write(_file, json.dump(1, ' ', false, Json::error_handler_t::replace));
            // Marks our own writing as known, so that the next Refresh does not read it back.
            _asRead = std::make_unique<FileMark>(_file);
            _changed.clear();
            _hasFailed = false;
        } catch (const FileError& error) {
            // Gives the old flag while setting it: a run of failed saves logs once, and a success
            // arms the message again. The keys stay in _changed for the next try.
            if (!std::exchange(_hasFailed, true))
                LogError(std::string("The settings cannot be saved for now: ") + error.what());
        }
        return _changed.empty();
    }

private:
    using Values = OrderedMap<std::string, Value>;

    void TakeOver() {
        if (!Files::Exists(_file) || (_asRead && _asRead->IsStillThere())) return;
        try {
            // Marked before reading, so that a file replaced in between differs from the mark and
            // is read the next time.
            _asRead = std::make_unique<FileMark>(_file);
            Values present = Parse(Files::ReadText(_file));
            // Our unsaved changes win over the file. With a=1, b=2 on disk, a set to 5 and b
            // deleted here, the result is a=5; a noted key that _values lacks means a deletion.
            for (const std::string& key : _changed) {
                const auto own = _values.find(key);
                if (own == _values.end())
                    present.erase(key);
                else
                    present.insert_or_assign(key, own->second);
            }
            // Reached only when parsing and merging went through; after a failure the values in
            // memory stay as they were.
            _values = std::move(present);
        } catch (const std::exception& error) {
            _asRead.reset();
            SetAside(error.what());
        }
    }

    static Values Parse(const std::string& text) {
        const Json json = ParsePlainJson<Json>(text);
        if (!json.is_object()) throw std::runtime_error("it holds no settings");
        Values values;
        for (const auto& [key, value] : json.items()) values.insert_or_assign(key, Read(key, value));
        return values;
    }

    static Value Read(const std::string& key, const Json& value) {
        if (value.is_string()) return value.get<std::string>();
        // A number beyond int does not survive the conversion and so fails the comparison:
        // 3000000000 would become -1294967296. It is then kept as Json and written back unchanged.
        if (value.is_number_integer() && value == value.get<int>()) return value.get<int>();
        LogWarning("The setting " + key + " is neither a text nor a small whole number, and is passed over.");
        return value;
    }

    // The user may still want to look for something in it.
    void SetAside(const std::string& reason) {
        Path aside = _file.native() + ".damaged";
        for (int number = 2; Files::Exists(aside); ++number) aside = _file.native() + ".damaged" + ToText(number);
        LogError("The settings are damaged and begin anew; the old file is now " + aside.string() + ". " + reason);
        // Set notes the key as changed, so the next writing carries the note even if nothing else
        // was altered.
        Set(Settings::DamageNote, aside.string() + "\n\n" + reason);
        try {
            Files::Move(_file, aside);
        } catch (const FileError& error) {
            LogError(error.what());
        }
    }

    Path _file;
    Values _values;
    std::set<std::string> _changed;     // since it was written
    std::unique_ptr<FileMark> _asRead;  // or as this program has written it
    bool _hasFailed = false;            // since the last time that it was written
};

}  // namespace

bool Settings::Has(std::string_view key) { return Store::Current().Find(key) != nullptr; }

// There is no conversion: a text under the key gives the fallback, though Has says true.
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
void Settings::Refresh() { Store::Current().Refresh(); }
// Unlike Refresh, this drops changes that are not yet saved.
void Settings::Reload() { Store::Current().Open(Files::DataFolder() / "settings.json"); }

}  // namespace engine
