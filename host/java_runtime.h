#pragma once

#include <jni.h>
#include <map>
#include <string>
#include <type_traits>

namespace host {

// The Java runtime of this process, with the classes of `host/java/`. There can be only one, and it lasts until the
// process ends.
class JavaRuntime {
public:
    // Starts the runtime with system properties such as "java.class.path". The property "game.library" is the name of
    // the library that `Renderer` loads, and "java.library.path" its folder. Throws std::runtime_error if the runtime
    // doesn't start.
    explicit JavaRuntime(const std::map<std::string, std::string>& properties);

    // Calls a static method of one of our Java classes: call("Renderer", "touch", "(IIFF)V", ...). Thread-safe. An
    // empty text is passed as null. A Java exception becomes a std::runtime_error.
    template <class Result = void, class... Args>
    Result call(const char* className, const char* method, const char* signature, const Args&... args)
    {
        Call c(*this, className, method, signature);
        if constexpr (std::is_same_v<Result, int>)
            return c.checked(c.env->CallStaticIntMethod(c.type, c.id, c.toJava(args)...));
        else if constexpr (std::is_same_v<Result, bool>)
            return c.checked(c.env->CallStaticBooleanMethod(c.type, c.id, c.toJava(args)...));
        else if constexpr (std::is_same_v<Result, std::string>)
            return c.toText(c.env->CallStaticObjectMethod(c.type, c.id, c.toJava(args)...));
        else {
            c.env->CallStaticVoidMethod(c.type, c.id, c.toJava(args)...);
            c.checked(0);
        }
    }

private:
    struct Call {
        Call(JavaRuntime& java, const char* className, const char* method, const char* signature);
        ~Call();
        int checked(int result);
        std::string toText(jobject result); // throws if Java has thrown an exception
        jstring toJava(const std::string& text);
        template <class T>
        requires std::is_arithmetic_v<T> T toJava(T number) { return number; }

        JNIEnv* env;
        jclass type;
        jmethodID id;
    };

    JavaVM* m_vm = nullptr;
};

}
