// Settings of the sanitizers for programs that start a Java runtime. Such programs must link this file.

#ifdef __SANITIZE_ADDRESS__

#define OURS extern "C" __attribute__((visibility("default"), used))

// The Java runtime handles some memory faults itself, so they must reach it. The last option is needed because the
// sanitizer has to guess where loaded libraries keep their thread-local variables, and a wrong guess may crash its leak
// check.
OURS const char* __asan_default_options()
{
    return "handle_segv=0:allow_user_segv_handler=1:intercept_tls_get_addr=0";
}

// Adds the call stack to each report.
OURS const char* __ubsan_default_options()
{
    return "print_stacktrace=1";
}

// Memory that only Java objects hold looks like a leak. The graphics driver leaks a few bytes at its end.
OURS const char* __lsan_default_suppressions()
{
    return "leak:libjvm.so\nleak:libzip.so\nleak:_dri.so\nleak:libgallium\n";
}

OURS const char* __lsan_default_options()
{
    return "print_suppressions=0";
}

// Closes no library. Suppressions match the names of loaded libraries, so the libraries must stay loaded until the leak
// check.
OURS int dlclose(void*)
{
    return 0;
}

#endif
