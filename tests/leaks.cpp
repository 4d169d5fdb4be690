// The graphics driver keeps some memory when it is unloaded. Leaks of our own have names.
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:<unknown module>\n"; }
