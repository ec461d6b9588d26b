/*
 * Builds the fixed lists of the ECU's outputs and inputs from short family tables. Each family
 * gives a name pattern and its codes, and buildChannels expands them into one entry per code. The
 * lists are built on the first call and kept, so the returned spans stay valid while the program
 * runs.
 */
#include "Application/memoryMap/ecuChannels.h"

#include <initializer_list>
#include <vector>

namespace {

/// Channels that are numbered from 1, with their codes in that order.
struct Family {
    const char* name;
    std::initializer_list<int> codes;
    const char* axisName = "";
    int firstValueCode = 0; ///< the others follow it
};

wxString numbered(wxString name, int number) {
    // A name without the placeholder comes back unchanged, which lets single outputs and empty
    // axis names take the same way.
    name.Replace("%d", wxString::Format("%d", number));
    return name;
}

std::vector<EcuChannel> buildChannels(std::initializer_list<Family> families) {
    std::vector<EcuChannel> channels;
    for (const Family& family : families) {
        int number = 0;
        for (const int code : family.codes) {
            // Counts on from the first value code by position, not by code: the fourth analog
            // input has code 6 and value code 419 + 3 = 422. A family without value codes keeps 0.
            const int valueCode = family.firstValueCode ? family.firstValueCode + number : 0;
            ++number;
            channels.push_back(
                {numbered(family.name, number), code, numbered(family.axisName, number), valueCode});
        }
    }
    return channels;
}

} // namespace

std::span<const EcuChannel> ecuOutputs() {
    static const std::vector<EcuChannel> outputs = buildChannels({
        {"Injector %d", {7, 8, 9, 10, 11, 12}},
        {"Aux %d", {1, 2, 3, 4, 5, 6}},
        {"HBRIDGE1 A", {13}},
        {"HBRIDGE1 B", {14}},
        {"HBRIDGE2 A", {15}},
        {"HBRIDGE2 B", {16}},
        {"Ignition output %d", {17, 18, 19, 20, 21, 22}},
    });
    return outputs;
}

std::span<const EcuChannel> ecuInputs() {
    // The order of the codes decides the number in the name, so sorting them would rename
    // channels: code 6 belongs to "Analog input 4", code 4 to "Analog input 5".
    static const std::vector<EcuChannel> inputs = buildChannels({
        {"Analog input %d", {1, 2, 3, 6, 4, 5}, "Analog Input #%d", 419},
        {"Analog input CAN %d", {7, 8, 9, 10, 11, 12, 13, 14, 495, 496, 497, 498}, "CAN Analog #%d"},
        {"Switch %d", {272, 273, 274}},
        {"MUX switch %d", {222, 223, 224}},
        {"User switch %d", {472, 473, 474, 475, 476, 477, 478, 479}},
        {"Latching switch %d", {213, 214, 215, 216}},
        {"Rotary switch %d", {169, 170, 171, 172, 444}, "Rotary switch #%d"},
        {"CAN switch %d", {182, 183, 184, 185, 186, 187, 188, 189, 190, 191,
                           192, 193, 194, 195, 196, 197, 499, 500, 501, 502}},
        {"Rotary switch CAN %d", {445, 446, 447, 448}, "Rotary switch CAN #%d"},
        {"Fn %d", {282, 283, 284, 285, 286, 287, 288, 289, 465, 466, 467, 468}},
    });
    return inputs;
}
