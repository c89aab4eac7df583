#pragma once
#include <algorithm>
#include <concepts>

#include "client/core/time/Delayer.h"
#include "client/protocol/Sreq.h"
#include "client/ui/SpriteListboxLazy.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

// What lists of all records share: they say that they load, that nothing came or that there is nothing.
class RecordListBase : public SpriteListboxLazy {
public:
    ~RecordListBase() override;
    void showFailed();

protected:
    RecordListBase(int width, int height, Options look);
    void wait(Ref<Sreq> asked);
    void stopWaiting();
    void showCells(const Cells& cells, const FString& none);

private:
    void say(const FString& text);

    Ref<runtime::DisplayObject> said_;
    Ref<Sreq> asked_;
    Ref<Cancellable> patience_;
};

// A list with a row for each record. A typed request fills it, or show() with what is there already:
//
//     auto list = addChild(make<RecordList<Guest>>(width, height, RecordList<Guest>::Rows{
//         .none = LS("party.guests.none"), .make = &makeGuestRow, .chosen = {this, &DialogGuests::onChosen}}));
//     list->load(make<SreqGuests>(), &SretvalGuests::guests);
template <class Record>
class RecordList : public RecordListBase {
public:
    struct Rows {
        int height = 44;  // 0: each as high as it turns out
        FString none;     // what it says without records
        std::function<Ref<runtime::DisplayObject>(const Record&, const LazyimgDob& cell)> make;
        runtime::Callback<void(const Record&)> chosen = {};  // at each tap
        // For lists that come anew while somebody reads: what he looks at stays where it is. Rows that can be compared
        // stay altogether when none has changed: he may be about to tap one.
        std::function<std::string(const Record&)> id = {};
    };
    RecordList(int width, int height, Rows rows, Options look = {})
        : RecordListBase(width, height, std::move(look)), rows_(std::move(rows)) {}

    // `records` says where in the reply they are. A later call takes the place of an earlier one.
    template <class Request, class Body>
    void load(const Ref<Request>& request, std::vector<Record> Body::* records) {
        using Reply = typename Request::Retval;
        wait(request->send({this, [this, records](Reply* reply) {
                                if (!fGood(reply)) return showFailed();
                                show(reply->*records);
                            }}));
    }
    // In place of what it shows; it stays where it was scrolled to (`Rows::id`).
    void show(const std::vector<Record>& records) {
        if (fShows(records)) return stopWaiting();
        Cells cells;
        for (const Record& record : records) cells.push_back(makeCell(record));
        showCells(cells, rows_.none);
    }

private:
    template <class Reply>
    static bool fGood(const Reply* reply) {
        if constexpr (requires { reply->kserror.fSuccess(); }) return reply && reply->kserror.fSuccess();
        return reply;
    }
    static const Record& recordOf(const Ref<Lazyimg>& cell) {
        return std::any_cast<const Record&>(static_cast<const LazyimgDob&>(*cell).key);
    }
    bool fShows(const std::vector<Record>& records) const {
        if constexpr (std::equality_comparable<Record>) {
            return rows_.id && !records.empty() && std::ranges::equal(rglazyimg(), records, {}, &recordOf);
        }
        return false;
    }
    Ref<Lazyimg> makeCell(const Record& record) {
        auto cell = runtime::make<LazyimgDob>(record, dxWidthInner(), rows_.height, [this](LazyimgDob& cell) {
            return rows_.make(std::any_cast<const Record&>(cell.key), cell);
        });
        if (rows_.id) cell->id = rows_.id(record);
        if (rows_.chosen) cell->listen(Lazyimg::MOUSE_CLICK, this, [this, record] { rows_.chosen(record); });
        return cell;
    }

    Rows rows_;
};

}  // namespace zantalia
