// The graphics driver is closed with the window. What it never frees would then be reported without the name of the
// library, and no entry in leaks.txt could match it: so libraries stay open until the program ends.
extern "C" int dlclose(void*) { return 0; }
