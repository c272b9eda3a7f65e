// Texts on their way between Java and the game. Java's own converter takes any text: the short way for C texts knows
// neither all characters nor damaged ones.
#pragma once
#include <jni.h>

#include <string>

struct JavaTexts {
    JNIEnv* env;
    jclass type = env->FindClass("java/lang/String");
    jstring utf8 = env->NewStringUTF("UTF-8");

    jstring toJava(const std::string& text) const;
    std::string toNative(jobject text) const;  // null gives an empty text
};
