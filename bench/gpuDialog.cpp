// How long the frame takes in which a dialog of the GPU side with thirty widgets opens: made, laid out and drawn.
//   bench_gpu_dialog [TIMES] [PICTURE.png]
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>

#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/FrameTick.h"
#include "client/gallery/GalleryContent.h"
#include "client/gpu/GpuStart.h"
#include "client/gpu/assets/SpriteGpu.h"
#include "client/gpu/assets/TxShared.h"
#include "client/gpu/ui/ButtonText.h"
#include "client/gpu/ui/Dialog.h"
#include "client/gpu/ui/Dropdown.h"
#include "client/gpu/ui/Scrollbar.h"
#include "client/gpu/ui/Textinput.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"
#include "runtime/Painter.h"

using namespace runtime;
using namespace zantalia;

namespace {

// Texts are new each time, so that none is kept from the dialog before.
Ref<Dialog> thirtyWidgets(int number) {
    // Texts and layout share this style, the same one that is handed to the constructor below.
    const StyleDialog& style = *KstyleDialog::Standard();
    const std::string n = std::to_string(number);
    auto content = make<GpuSprite>();
    auto dialog = make<Dialog>(nullptr, KstyleDialog::Standard(), content, 2600, 1400, FString("House " + n), true);
    Layr::List left, middle, right;
    // Six rounds of three widgets make 18, the next loop adds four rounds of two, and the
    // scrollbar and the three buttons at the end bring it to 30. Whoever adds or drops one changes
    // what the figures can be compared with.
    for (int i = 0; i < 6; ++i) {
        left.push_back(dialog->mkLabel("Question " + n + "." + std::to_string(i), KstyleText::BodyLarge()));
        auto input = dialog->mkTextinput(style.styleTextinput, 800);
        input->setStInput("Answer " + n + "." + std::to_string(i));
        left.push_back(input);
        left.push_back(30);
        middle.push_back(
            dialog->mkLabelIcon(TxShared::Icons.lock, "Room " + n + std::to_string(i), KstyleText::BodyLarge()));
        middle.push_back(30);
    }
    for (int i = 0; i < 4; ++i) {
        auto dropdown = dialog->mkDropdown(style.styleDropdown, 700);
        dropdown->addValue(i, FString("Choice " + n + std::to_string(i)));
        dropdown->setValueSelected(i);
        right.push_back(dropdown);
        right.push_back(30);
        middle.push_back(dialog->mkButtonText(style.styleButtonBuy, "Buy " + n + std::to_string(i)));
        middle.push_back(20);
    }
    right.push_back(make<Scrollbar>(dialog.get(), *make<Txman>(*dialog), style.styleScrollbar, true, 500));
    // Each column is stacked by itself first. The middle and right ones are then moved across to
    // 900 and 1700 within the 2600 of the dialog, while the left one stays where the stacking put
    // it.
    Layr::listV(Layr::Top, 0, left, content.get());
    Layr::listV(Layr::Top, 0, middle, content.get());
    Layr::listV(Layr::Top, 0, right, content.get());
    Layr::alignX(Layr::Left, 900, middle);
    Layr::alignX(Layr::Left, 1700, right);
    dialog->addConfirmButton("Yes " + n);
    dialog->addCancelButton("No " + n);
    dialog->addHelpButton({dialog, [] {}});
    return dialog;
}

double milliseconds(std::chrono::steady_clock::time_point since) {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - since).count();
}

}  // namespace

int main(int count, char** arguments) {
    const int times = count > 1 ? std::atoi(arguments[1]) : 100;
    serveGalleryContent();
    auto stage = make<Stage>(1280, 800);
    SpriteStage2d::init(stage.get(), true);
    FrameTick::start();
    bool fReady = false;
    GpuStart::begin({stage, [&] { fReady = true; }});
    Loop::get().runUntil([&] { return fReady; }, 10);

    // Clock::now() counts in milliseconds, so wait(1) ends 1000 later. The loop goes on running
    // meanwhile, which lets pending work finish. Its own limit is a second longer, so that the
    // condition is what ends it.
    const auto wait = [](double seconds) {
        const double end = Clock::now() + seconds * 1000;
        Loop::get().runUntil([&] { return Clock::now() >= end; }, seconds + 1);
    };

    Painter painter;
    DrawList list;
    Pixels pixels(1280, 800);
    std::vector<double> all, making;
    Ref<Dialog> first;
    for (int i = 0; i < times; ++i) {
        const auto start = std::chrono::steady_clock::now();
        // Numbers from 1000 up keep the texts equally long from run to run, so that no dialog has
        // more letters to lay out than another.
        const Ref<Dialog> dialog = thirtyWidgets(1000 + i);
        SpriteGpu::getInst({dialog, [&](SpriteGpu& root) { root.addChild(dialog); }});
        dialog->setPosition(240, 100);
        // Taken before anything is drawn, but from the same start as the whole, so this is a part
        // of the figure below and not an addition to it.
        making.push_back(milliseconds(start));
        stage->record(list);
        painter.paint(list, pixels, 0xFF101820);
        all.push_back(milliseconds(start));
        // The picture is made after the time of the last run was taken, so neither the second of
        // waiting nor the second drawing counts.
        if (i == times - 1 && count > 2) {
            wait(1);
            stage->record(list);
            painter.paint(list, pixels, 0xFF101820);
            savePng(pixels, arguments[2]);
        }
        if (i == 0) {  // its textures come, and stay for the others
            first = dialog;
            wait(1);
            dialog->removeFromParent();
        } else {
            // Closed outside the measured time, so that the next run doesn't draw this dialog too.
            dialog->close();
        }
    }
    // Printed before the sorting, which moves the first run away from index 0. That run stays
    // among the values for the median and the slowest.
    std::printf("first %.1f ms", all[0]);
    std::sort(all.begin(), all.end());
    std::sort(making.begin(), making.end());
    // With 100 runs this is index 50 of the sorted times. The two lists are sorted apart, so the
    // two medians may come from different runs.
    std::printf(", median %.1f ms (%.1f of it to make), slowest %.1f ms\n", all[all.size() / 2],
                making[making.size() / 2], all.back());
    return 0;
}
