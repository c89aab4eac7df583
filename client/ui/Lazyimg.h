#pragma once
#include <any>
#include <functional>

#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::Ref;

// An entry of a long list. It has an image only while the list shows it.
class Lazyimg : public runtime::EventDispatcher {
public:
    static constexpr char REFRESH_IMAGE[] = "lazyimg_refresh_image";
    static constexpr char SIZE_CHANGE[] = "lazyimg_size_change";
    static constexpr char MOUSE_CLICK[] = "lazyimg_mouse_down";  // the image was clicked

    Lazyimg(int width, int height) : dxWidth_(width), dyHeight_(height) {}

    int dxWidth() const { return dxWidth_; }
    int dyHeight() const { return dyHeight_; }
    void setDxWidth(int width) { setSize(width, dyHeight_); }
    void setDyHeight(int height) { setSize(dxWidth_, height); }
    int du(bool fVert) const { return fVert ? dyHeight_ : dxWidth_; }
    bool fSelected() const { return fSelected_; }
    void setFSelected(bool fSelected);
    bool fVisible() const { return fVisible_; }
    void setFVisible(bool fVisible);
    void refreshImage();  // makes it anew, if there is one

    virtual bool fHasImage() const;
    virtual void clearImage();
    virtual void ensureImage() {}

    int uMain = 0, uMinor = 0;  // its place, along the list and across
    std::string id;             // of what it shows: a list that comes anew knows its rows by it

protected:
    virtual void onVisibleChanged() {}
    virtual void fireMouseClick();

private:
    void setSize(int width, int height);

    int dxWidth_, dyHeight_;
    bool fSelected_ = false;
    bool fVisible_ = false;
};

// Its image is a display object that a function makes and another one may take leave of.
class LazyimgDob : public Lazyimg {
public:
    using CreateDob = std::function<Ref<runtime::DisplayObject>(LazyimgDob&)>;
    using DestroyDob = std::function<void(LazyimgDob&, runtime::DisplayObject&)>;

    LazyimgDob(std::any key, int width, int height, CreateDob create, DestroyDob destroy = nullptr);

    const std::any key;
    template <class T>
    T keyAs() const {
        return std::any_cast<T>(key);
    }
    const Ref<runtime::DisplayObject>& dob() const { return dob_; }
    const Ref<runtime::DisplayObject>& ensureDob();
    bool fHasImage() const override { return bool(dob_); }
    void clearImage() override;
    void ensureImage() override { ensureDob(); }

private:
    void onClick();

    CreateDob create_;
    DestroyDob destroy_;
    Ref<runtime::DisplayObject> dob_;
};

}  // namespace zantalia
