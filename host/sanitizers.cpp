// What a Java runtime needs from the sanitizers; programs that start one link this file.

#ifdef __SANITIZE_ADDRESS__

#define DEFAULT_OPTIONS extern "C" __attribute__((visibility("default"), used)) const char*

// The runtime handles its own memory faults, and uses them.
DEFAULT_OPTIONS __asan_default_options()
{
    return "handle_segv=0:allow_user_segv_handler=1";
}

// What only Java objects hold looks like a leak.
DEFAULT_OPTIONS __lsan_default_suppressions()
{
    return "leak:libjvm.so\nleak:libzip.so\n";
}

DEFAULT_OPTIONS __lsan_default_options()
{
    return "print_suppressions=0";
}

#endif
