// A window that draws the selection as it is. It keeps the data, and every option rebuilds its graph.
#pragma once

#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

template <class Data> class PlotWindow : public Analysis<Data> {
protected:
    explicit PlotWindow(const QString &caption) : Analysis<Data>(caption) {}

    GraphView *graph = nullptr; // placed by the window's constructor
    const Effect rebuild{[this] { draw(); }};
    bool keepsSettings = false; // of the graph, also for new data

    // Called for new data: sets what their graph starts with and the options that depend on them.
    virtual void startgraph(grcontext &) {}
    virtual void columnsplot(grcontext &g) = 0;

    // What takes long is worked out in the background when `columnsplot` first asks for it, and kept until
    // the data change. Null until then, and after a failure; the graph is rebuilt when it is there.
    template <class Result> struct Prepared {
        std::optional<Result> result;
        ResultState::Data data; // that it was tried with
    };
    template <class Result, class Work> const Result *prepared(Prepared<Result> &kept, Work work) {
        if (kept.data == this->state.data()) return kept.result ? &*kept.result : nullptr;
        wanted = [this, &kept, work] {
            kept = {std::nullopt, this->state.data()};
            this->run(work, [this, &kept](Result &&result) {
                kept.result = std::move(result);
                draw();
            });
        };
        return nullptr;
    }

    // Refuses the selection, in `read`, and closes the window.
    std::nullopt_t refuseAndClose(const QString &message) {
        refuse(message);
        this->close();
        return std::nullopt;
    }

private:
    void compute() final {
        this->keep();
        startgraph(keepsSettings ? graph->begin() : graph->newgraph());
        this->present();
        draw();
    }
    void draw() {
        if (!this->hasData()) return;
        wanted = nullptr;
        this->state.renewNotices(drawing);
        const NoticeTaker taker = this->noticesTaken();
        columnsplot(graph->begin());
        graph->draw();
        if (wanted && !this->isProcessing()) std::exchange(wanted, nullptr)();
    }

    const int drawing = this->addPart();
    std::function<void()> wanted;
};
