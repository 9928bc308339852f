// The search for leaks at the end. Reading the threads' own memory has crashed it, so what libraries keep there
// looks lost; libvorbis does lose a little over damaged files.
extern "C" const char* __lsan_default_options() {
    return "print_suppressions=0:use_tls=0";
}
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libvorbis\nleak:libSDL2\nleak:libglib\nleak:ld-linux\nleak:libsrt\n";
}
