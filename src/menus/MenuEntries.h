// What the entries do that the menus of both layouts have.
#pragma once

namespace atlas::MenuEntries {

void Learning();  // about what is selected
void EPosters();
void SaveView();
void Styles();

void Labels();
void Pen();
void Image();
void Share();

void Help();
void Language();
void About();
void Feedback();
void Books();

// These two show only where their addresses are set.
bool HasFeedback();
bool HasBooks();

}  // namespace atlas::MenuEntries
