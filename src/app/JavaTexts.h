// Converts texts between Java and C++. Don't use NewStringUTF for this: it fails on damaged texts and on some
// characters.
#pragma once
#include <jni.h>

#include <string>

struct JavaTexts {
    JNIEnv* env;
    jclass type = env->FindClass("java/lang/String");
    jstring utf8 = env->NewStringUTF("UTF-8");

    jstring toJava(const std::string& text) const;
    std::string toNative(jobject text) const;  // null becomes an empty text
};
