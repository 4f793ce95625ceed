/*
 * Puts a built-in database in its place on disk without losing one that was edited there. A
 * setting for each installed file keeps the hash of the bytes it came from, and a file that no
 * longer matches it counts as edited. Such a file is moved aside, noted in the settings, and
 * remembered in memory so that PutBackEdits() can undo the move during the same run.
 */
#include "content/database/DatabaseFile.h"

#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/io/Settings.h"

namespace atlas {

using engine::Files;
using engine::Path;

namespace {

std::string KeyOf(const Path& path) { return "Installed_" + path.filename().string(); }

// What an interrupted statement leaves beside the file, by which SQLite makes it whole again.
constexpr std::string_view Rests[] = {"-journal", "-wal", "-shm"};

// The rests have to follow under the new name, since SQLite looks for them by the name of the
// database.
void MoveWithRests(const Path& from, const Path& to) {
    Files::Move(from, to);
    for (const std::string_view rest : Rests)
        if (const Path left = from.string().append(rest); Files::Exists(left))
            Files::Move(left, to.string().append(rest));
}

struct Edits {
    Path file, aside;
    std::string origin, noteBefore;
};

// Kept in memory alone, so PutBackEdits() reaches the moves of this run; the note in the settings
// outlasts it.
struct PutAsideByThisRun {
    std::vector<Edits> edits;
};

bool IsFile(const Path& path) {
    std::error_code ignored;
    // symlink_status() does not follow links, so a link is no file here, and neither is a path
    // that cannot be examined.
    return std::filesystem::is_regular_file(std::filesystem::symlink_status(path, ignored));
}

void Restore(std::string_view setting, const std::string& text) {
    // An empty text stands for a setting that was not there.
    text.empty() ? engine::Settings::Delete(setting) : engine::Settings::SetText(setting, text);
}

// "somavista.edited.sqlite", or the next such name that is free.
Path NameForEdits(const Path& path) {
    for (int number = 1;; ++number) {
        const std::string ending = number == 1 ? "" : engine::ToText(number);
        const Path name = path.parent_path() / (path.stem().string() + ".edited" + ending + path.extension().string());
        if (!Files::Exists(name)) return name;
    }
}

bool Holds(const Path& path, engine::ByteSpan bytes) {
    // With a filled log beside it, the file alone is not the whole database, so equal bytes would
    // prove nothing.
    return IsFile(path) && !DatabaseFile::HasEditsBeside(path) && std::ranges::equal(Files::ReadBytes(path), bytes);
}

// Once an edited database has become the content, there is nothing left to tell of it.
void ForgetEditsIn(engine::ByteSpan content) {
    const std::string note = engine::Settings::GetText(DatabaseFile::EditsNote);
    if (note.empty()) return;
    // The note has one path per line. Only the line is dropped; the file stays.
    std::vector<std::string> files = engine::Split(note, "\n");
    std::erase_if(files, [content](const std::string& file) { return Holds(file, content); });
    Restore(DatabaseFile::EditsNote, engine::Join(files, "\n"));
}

bool IsEdited(const Path& path) {
    if (!IsFile(path)) return false;
    return DatabaseFile::HasEditsBeside(path) ||
           DatabaseFile::OriginOf(Files::ReadBytes(path)) != DatabaseFile::OriginOf(path);
}

// While `replace` makes room for another one; when that fails, it is where it was.
void PutAside(const Path& path, const std::function<void()>& replace) {
    const Path aside = NameForEdits(path);
    const std::string note = engine::Settings::GetText(DatabaseFile::EditsNote);
    MoveWithRests(path, aside);
    try {
        replace();
    } catch (const engine::FileError&) {
        MoveWithRests(aside, path);
        throw;
    }
    engine::LogWarning("The content database was edited, and is now " + aside.string());
    // Install() writes the new origin after this, so OriginOf() still gives the old one, which
    // PutBackEdits() needs.
    engine::Single<PutAsideByThisRun>::Instance().edits.push_back({path, aside, DatabaseFile::OriginOf(path), note});
    engine::Settings::SetText(DatabaseFile::EditsNote, note + (note.empty() ? "" : "\n") + aside.string());
}

}  // namespace

void DatabaseFile::Install(const Path& path, engine::ByteSpan bytes) {
    ForgetEditsIn(bytes);
    const bool isThere = Holds(path, bytes);
    const auto write = [&] {
        // They would be taken for a part of the new database.
        for (const std::string_view rest : Rests) Files::Delete(path.string().append(rest));
        if (!isThere) Files::WriteOverLink(path, bytes);  // a full disk is no hindrance otherwise
    };
    // Decided before `write` runs, which deletes the log and replaces the bytes that IsEdited()
    // looks at.
    const bool isEdited = !isThere && IsEdited(path);
    isEdited ? PutAside(path, write) : write();
    engine::Settings::SetText(KeyOf(path), OriginOf(bytes));
}

bool DatabaseFile::HasEditsBeside(const Path& path) {
    const Path log = path.string() + "-wal";
    return IsFile(log) && Files::Size(log) > 0;
}

void DatabaseFile::ClearOthers(const Path& path) {
    for (const Path& other : Files::List(path.parent_path())) {
        // Only files with an installation setting are touched; others in the folder are left
        // alone.
        if (other == path || !engine::Settings::Has(KeyOf(other))) continue;
        IsEdited(other) ? PutAside(other, [] {}) : Files::Delete(other);
        // Last, because IsEdited() and PutAside() still read it.
        engine::Settings::Delete(KeyOf(other));
    }
}

std::string DatabaseFile::OriginOf(engine::ByteSpan builtIn) {
    const std::string_view text(reinterpret_cast<const char*>(builtIn.data()), builtIn.size());
    return engine::ToText(std::hash<std::string_view>()(text));
}

std::string DatabaseFile::OriginOf(const Path& installed) { return engine::Settings::GetText(KeyOf(installed)); }

void DatabaseFile::PutBackEdits() {
    std::vector<Edits> all = std::exchange(engine::Single<PutAsideByThisRun>::Instance().edits, {});
    // Newest first, so the notes unwind: with A and then B put aside, undoing B restores the note
    // "A", and undoing A removes it.
    std::ranges::reverse(all);
    try {
        for (const Edits& edits : all) {
            MoveWithRests(edits.aside, edits.file);
            Restore(KeyOf(edits.file), edits.origin);
            Restore(EditsNote, edits.noteBefore);
        }
    } catch (const engine::FileError& error) {
        engine::LogError(error.what());  // the note tells where they are
    }
}

}  // namespace atlas
