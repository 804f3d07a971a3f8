/*
 * Starts a Java runtime inside this process and calls static Java methods through short-lived Call
 * objects. A Call gets the thread's JNI environment, opens a frame for local references and looks
 * up the class and method. Its toJava converts the arguments, checked or toText turns a Java
 * exception into a C++ one, and its destructor closes the frame.
 */
#include "host/java_runtime.h"

#include <stdexcept>
#include <vector>

namespace host {

namespace {

void require(JNIEnv* env, bool success, const std::string& failure)
{
    if (success)
        return;
    // Printing and clearing come before the throw, because most JNI functions mustn't be called
    // while a Java exception is pending.
    env->ExceptionDescribe();
    env->ExceptionClear();
    throw std::runtime_error(failure);
}

}

JavaRuntime::JavaRuntime(const std::map<std::string, std::string>& properties)
{
    // These options make the runtime small and quick to start, and leave Ctrl+C to the host program. Without the
    // last one, our classes couldn't load a library in Java 24 and later.
    std::vector<std::string> texts { "-Xrs", "-Xshare:auto", "-XX:+UnlockDiagnosticVMOptions",
        "-XX:ArchiveRelocationMode=0", "-XX:+UseSerialGC", "-XX:TieredStopAtLevel=1", "-XX:-UsePerfData", "-Xmx64m",
        "--enable-native-access=ALL-UNNAMED" };
    for (auto& [key, value] : properties)
        texts.push_back("-D" + key + "=" + value);
    std::vector<JavaVMOption> options;
    // The options point into `texts`, so it has to be complete by now: growing it could move the
    // strings.
    for (auto& text : texts)
        options.push_back({ text.data(), nullptr });
    JavaVMInitArgs arguments { JNI_VERSION_1_8, jint(options.size()), options.data(), JNI_TRUE };
    void* found = nullptr;
    if (JNI_CreateJavaVM(&m_vm, &found, &arguments) != JNI_OK)
        throw std::runtime_error("Can't start the Java runtime");
}

JavaRuntime::Call::Call(JavaRuntime& java, const char* className, const char* method, const char* signature)
{
    void* found = nullptr;
    // A thread that is new to Java is attached as a daemon, which doesn't hold up the runtime's
    // shutdown. It stays attached, so later calls find its environment here.
    if (java.m_vm->GetEnv(&found, JNI_VERSION_1_8) != JNI_OK)
        java.m_vm->AttachCurrentThreadAsDaemon(&found, nullptr);
    env = static_cast<JNIEnv*>(found);
    env->PushLocalFrame(16);
    type = env->FindClass((std::string("com/kt73/vor/") + className).c_str());
    require(env, type, std::string("No Java class ") + className);
    id = env->GetStaticMethodID(type, method, signature);
    require(env, id, std::string("No Java method ") + method + signature);
}

JavaRuntime::Call::~Call()
{
    env->PopLocalFrame(nullptr);
}

int JavaRuntime::Call::checked(int result)
{
    require(env, !env->ExceptionCheck(), "The Java method threw an exception, which is printed above");
    return result;
}

std::string JavaRuntime::Call::toText(jobject result)
{
    checked(0);
    auto text = static_cast<jstring>(result);
    std::string bytes(text ? size_t(env->GetStringUTFLength(text)) : 0, '\0');
    // The length is in UTF-16 units but the buffer in bytes: "é" is 1 unit and 2 bytes. A null
    // result gives an empty text.
    if (text)
        env->GetStringUTFRegion(text, 0, env->GetStringLength(text), bytes.data());
    return bytes;
}

jstring JavaRuntime::Call::toJava(const std::string& text)
{
    if (text.empty())
        return nullptr;
    // NewStringUTF expects Java's modified UTF-8, which encodes emoji differently, so Java's
    // String constructor decodes the standard bytes instead.
    auto bytes = env->NewByteArray(jsize(text.size()));
    env->SetByteArrayRegion(bytes, 0, jsize(text.size()), reinterpret_cast<const jbyte*>(text.data()));
    auto stringType = env->FindClass("java/lang/String");
    auto fromBytes = env->GetMethodID(stringType, "<init>", "([BLjava/lang/String;)V");
    return static_cast<jstring>(env->NewObject(stringType, fromBytes, bytes, env->NewStringUTF("UTF-8")));
}

}
