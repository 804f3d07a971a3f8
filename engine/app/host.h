#pragma once

#include <jni.h>
#include <string>

namespace engine {

// The way to the host application, a Java program. Class references are taken while the library loads, since threads
// of our own can't look classes up.
void setJavaVm(JavaVM* vm);

// The calling thread's environment; attaches it, and detaches it when it ends. Null without a host. Any thread.
JNIEnv* hostEnv();

// Every text from the host may be null: that gives an empty one.
std::string toText(JNIEnv* env, jstring text);

// After each call to the host: clears and logs its exception. True when there was one.
bool clearHostException(const char* call);

}
