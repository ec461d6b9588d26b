#pragma once

#include <functional>

class QorFrame;

/// What a command of the command table does, or several whose numbers follow each other.
struct CommandHandler {
    CommandHandler(int command, std::function<void(QorFrame&)> action)
        : first(command), last(command), run([action](QorFrame& frame, int) { action(frame); }) {}
    /// The action gets the command's place in the range, from 0.
    CommandHandler(int first, int last, void (*action)(QorFrame&, int index))
        : first(first), last(last), run(action) {}

    int first, last;
    std::function<void(QorFrame&, int index)> run;
};
