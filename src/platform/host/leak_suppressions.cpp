// Read by the leak sanitizer. SDL talks to the desktop through D-Bus, which keeps a buffer until the process ends.
extern "C" const char* __lsan_default_suppressions() { return "leak:libdbus-1\n"; }
