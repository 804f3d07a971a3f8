/*
 * Carries calls and text between the game and a Java host through JNI. The stored virtual machine
 * gives the calling thread its environment, and calls into Java go through that. A call derives
 * the method signature from its arguments, converts text to Java strings, looks up the static
 * method and clears any exception that it left behind, so that the next JNI call can run. Without
 * a virtual machine the environment is null, and calls return an empty answer.
 */
#include "engine/app/host.h"

#include "engine/base/log.h"
#include "engine/text/font.h"

namespace engine {

namespace {

JavaVM* javaVm = nullptr;

// Created only in threads that `hostEnv` has to attach. As a thread-local object it's destroyed
// when the thread ends, and a native thread must be detached by then. Threads that were attached
// by other means never get one, so they aren't detached here.
struct Attachment {
    ~Attachment()
    {
        if (attached)
            javaVm->DetachCurrentThread();
    }
    bool attached = false;
};

// An output parameter for a JNIEnv*. The desktop's jni.h declares it as void**, Android's as JNIEnv**.
struct Place {
    JNIEnv** env;
    operator JNIEnv**() const { return env; }
    operator void**() const { return reinterpret_cast<void**>(env); }
};

}

void setJavaVm(JavaVM* vm)
{
    javaVm = vm;
}

JNIEnv* hostEnv()
{
    JNIEnv* env = nullptr;
    if (!javaVm || javaVm->GetEnv(Place { &env }, JNI_VERSION_1_4) == JNI_OK)
        return env;
    thread_local Attachment attachment;
    attachment.attached = javaVm->AttachCurrentThread(Place { &env }, nullptr) == JNI_OK;
    return attachment.attached ? env : nullptr;
}

std::string toText(JNIEnv* env, jstring text)
{
    if (!env || !text)
        return {};
    std::u16string units(size_t(env->GetStringLength(text)), u'\0');
    env->GetStringRegion(text, 0, jsize(units.size()), reinterpret_cast<jchar*>(units.data()));
    std::u32string characters;
    for (size_t i = 0; i < units.size(); ++i) {
        char32_t unit = units[i];
        bool isHigh = unit >= 0xD800 && unit < 0xDC00;
        // Joins a surrogate pair and skips its second half: 0xD83D, 0xDE00 gives 0x10000 + (0x3D
        // << 10) + 0x200 = 0x1F600.
        if (isHigh && i + 1 < units.size() && units[i + 1] >= 0xDC00 && units[i + 1] < 0xE000)
            unit = 0x10000 + ((unit - 0xD800) << 10) + (units[++i] - 0xDC00);
        else if (unit >= 0xD800 && unit < 0xE000)
            unit = '?'; // half a surrogate pair
        characters += unit;
    }
    return utf8::encode(characters);
}

// Goes through UTF-16, because JNI's NewStringUTF expects a modified UTF-8 that writes characters
// from 0x10000 on differently. These are split into surrogate pairs: 0x1F600 becomes 0xD83D,
// 0xDE00. The result is a local reference.
jstring toHostText(JNIEnv* env, std::string_view text)
{
    std::u16string units;
    for (char32_t character : utf8::decode(text)) {
        if (character >= 0x10000) {
            units += char16_t(0xD800 + ((character - 0x10000) >> 10));
            units += char16_t(0xDC00 + ((character - 0x10000) & 0x3FF));
        } else
            units += char16_t(character);
    }
    return env->NewString(reinterpret_cast<const jchar*>(units.data()), jsize(units.size()));
}

bool clearHostException(const char* call)
{
    auto* env = hostEnv();
    auto exception = env ? env->ExceptionOccurred() : nullptr;
    if (!exception)
        return false;
    // Must come before the lookups below, since JNI allows very few calls while an exception is
    // pending.
    env->ExceptionClear();
    auto toString = env->GetMethodID(env->GetObjectClass(exception), "toString", "()Ljava/lang/String;");
    auto text = toString ? static_cast<jstring>(env->CallObjectMethod(exception, toString)) : nullptr;
    // The lookup or `toString` itself may have thrown too.
    env->ExceptionClear();
    logError("Java exception in %s: %s", call, toText(env, text));
    return true;
}

bool HostClass::find(const char* name)
{
    auto* env = hostEnv();
    auto found = env ? env->FindClass(name) : nullptr;
    // The local reference from FindClass is valid only in this thread and for a limited time. The
    // global one can be used later and by other threads.
    if (found)
        m_class = static_cast<jclass>(env->NewGlobalRef(found));
    else
        clearHostException(name);
    return found;
}

HostClass::Answer HostClass::invoke(const char* method, const char* result, const Arguments& arguments) const
{
    Answer answer;
    if (m_substitute) {
        m_substitute(method, arguments);
        return answer;
    }
    auto* env = m_class ? hostEnv() : nullptr;
    // The frame collects the local references made below. In a thread that doesn't return to Java,
    // they would otherwise pile up until it's detached.
    if (!env || env->PushLocalFrame(jint(arguments.size()) + 4) != 0) {
        logOnce("Can't call %s: there's no host", method);
        return answer;
    }
    std::string signature = "(";
    // One more than needed, so that `data()` points to an element even without arguments.
    std::vector<jvalue> values(arguments.size() + 1);
    for (size_t i = 0; i < arguments.size(); ++i) {
        if (auto* text = std::get_if<std::string_view>(&arguments[i])) {
            signature += kText;
            values[i].l = toHostText(env, *text);
        } else {
            signature += 'I';
            values[i].i = std::get<int>(arguments[i]);
        }
    }
    // Two texts and no result give "(Ljava/lang/String;Ljava/lang/String;)V". Java finds the
    // method only if its declaration matches this exactly.
    signature += std::string(")") + result;
    auto id = env->GetStaticMethodID(m_class, method, signature.c_str());
    if (!id) {
        env->ExceptionClear();
        logOnce("The host's Java class has no method %s%s", method, signature);
    } else {
        switch (*result) {
        case 'V': env->CallStaticVoidMethodA(m_class, id, values.data()); break;
        case 'Z': answer.number = env->CallStaticBooleanMethodA(m_class, id, values.data()); break;
        case 'I': answer.number = env->CallStaticIntMethodA(m_class, id, values.data()); break;
        case 'J': answer.number = env->CallStaticLongMethodA(m_class, id, values.data()); break;
        default: {
            auto text = env->CallStaticObjectMethodA(m_class, id, values.data());
            // After an exception there's no valid result to convert, and JNI forbids reading
            // strings before it's cleared.
            if (!env->ExceptionCheck())
                answer.text = toText(env, static_cast<jstring>(text));
        }
        }
        if (clearHostException(method))
            answer = {};
    }
    env->PopLocalFrame(nullptr);
    return answer;
}

HostClass& hostService()
{
    static HostClass service;
    return service;
}

void openUrl(const std::string& url)
{
    if (url.starts_with("http://") || url.starts_with("https://"))
        hostService().call("OpenURL", url);
    else
        logError("Not a web address: %s", url);
}

}
