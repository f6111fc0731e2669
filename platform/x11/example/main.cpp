// example_x11 NAME: has the desktop to itself until another one of that name is started.

#include "platform/x11/x11.h"

#include <QGuiApplication>

#include <cstdio>

int main(int argc, char** argv) {
    PreferX11();
    const QGuiApplication application(argc, argv);
    EndOlderOne(qPrintable(QGuiApplication::arguments().value(1, "example")));
    std::puts("started");
    std::fflush(stdout);
    return QGuiApplication::exec();
}
