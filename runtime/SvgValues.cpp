#include "runtime/SvgValues.h"

#include <numbers>

#include "runtime/NumberText.h"

namespace runtime::svg {

// --- numbers ---

static bool isBlank(char c) { return c == ' ' || c == '\n' || c == '\t' || c == '\r' || c == ','; }
static bool isDigit(char c) { return c >= '0' && c <= '9'; }
static bool isLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }

void Numbers::skip() {
    while (!text_.empty() && isBlank(text_.front())) text_.remove_prefix(1);
}

bool Numbers::isEnd() {
    skip();
    return text_.empty();
}

bool Numbers::isNumber() {
    skip();
    std::size_t i = !text_.empty() && (text_[0] == '-' || text_[0] == '+');
    if (i < text_.size() && text_[i] == '.') ++i;
    return i < text_.size() && isDigit(text_[i]);
}

// Art has short decimals by the million; anything else takes the long way.
static const char* readShort(const char* from, const char* end, double& value) {
    static constexpr double powers[] = {1, 10, 100, 1e3, 1e4, 1e5, 1e6, 1e7, 1e8, 1e9, 1e10, 1e11, 1e12};
    const char* p = from;
    bool fMinus = *p == '-';
    p += fMinus;
    std::int64_t digits = 0;
    const char* begin = p;
    while (p != end && isDigit(*p) && p - begin < 16) digits = digits * 10 + (*p++ - '0');
    const char* point = nullptr;
    if (p != end && *p == '.') {
        point = ++p;
        while (p != end && isDigit(*p) && p - begin < 16) digits = digits * 10 + (*p++ - '0');
    }
    if (p - begin > 12 || (p != end && (*p == 'e' || *p == 'E'))) return nullptr;
    value = double(digits) / powers[point ? p - point : 0];
    if (fMinus) value = -value;
    return p;
}

std::optional<double> Numbers::next() {
    if (!isNumber()) return {};
    if (text_.front() == '+') text_.remove_prefix(1);
    double value = 0;
    const char *from = text_.data(), *end = from + text_.size();
    const char* behind = readShort(from, end, value);
    if (!behind) {
        auto result = fromChars(from, end, value);
        if (result.ec != std::errc()) return {};
        behind = result.ptr;
    }
    if (std::abs(value) > 1e7) return {};
    text_.remove_prefix(behind - from);
    return value;
}

std::optional<bool> Numbers::flag() {
    skip();
    if (text_.empty() || (text_.front() != '0' && text_.front() != '1')) return {};
    bool fOn = text_.front() == '1';
    text_.remove_prefix(1);
    return fOn;
}

char Numbers::letter() {
    skip();
    if (text_.empty() || !isLetter(text_.front())) return 0;
    char c = text_.front();
    text_.remove_prefix(1);
    return c;
}

std::vector<double> numbers(std::string_view text) {
    std::vector<double> all;
    Numbers in(text);
    while (auto value = in.next()) all.push_back(*value);
    return all;
}

std::optional<double> number(std::string_view text) {
    auto value = Numbers(text).next();
    return value && text.ends_with('%') ? *value / 100 : value;
}

std::optional<Rect> rect(std::string_view text) {
    auto n = numbers(text);
    if (n.size() != 4 || n[2] < 0 || n[3] < 0) return {};
    return Rect{n[0], n[1], n[2], n[3]};
}

std::optional<std::uint32_t> color(std::string_view text) {
    if (text == "white") return 0xFFFFFF;
    if (text == "black") return 0;
    if ((text.size() != 7 && text.size() != 4) || text[0] != '#') return {};
    std::uint32_t value = 0;
    auto result = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    if (result.ptr != text.data() + text.size()) return {};
    if (text.size() == 7) return value;
    return (value >> 8 & 15) * 0x110000 + (value >> 4 & 15) * 0x1100 + (value & 15) * 0x11;
}

std::string_view reference(std::string_view text) {
    if (text.starts_with("url(")) text = text.substr(4, text.find(')') - 4);
    if (text.size() > 1 && (text[0] == '\'' || text[0] == '"')) text = text.substr(1, text.size() - 2);
    return text.starts_with('#') ? text.substr(1) : std::string_view();
}

// --- transforms ---

static std::optional<Matrix> oneTransform(std::string_view name, const std::vector<double>& n) {
    constexpr double radian = std::numbers::pi / 180;
    if (name == "translate" && !n.empty()) return Matrix::translation(n[0], n.size() > 1 ? n[1] : 0);
    if (name == "scale" && !n.empty()) return Matrix::scaling(n[0], n.size() > 1 ? n[1] : n[0]);
    if (name == "rotate" && n.size() == 1) return Matrix::rotation(n[0] * radian);
    if (name == "rotate" && n.size() == 3) {
        return Matrix::translation(n[1], n[2]) * Matrix::rotation(n[0] * radian) * Matrix::translation(-n[1], -n[2]);
    }
    if (name == "matrix" && n.size() == 6) return Matrix{n[0], n[1], n[2], n[3], n[4], n[5]};
    if (name == "skewX" && n.size() == 1) return Matrix{1, 0, std::tan(n[0] * radian), 1, 0, 0};
    if (name == "skewY" && n.size() == 1) return Matrix{1, std::tan(n[0] * radian), 0, 1, 0, 0};
    return {};
}

Matrix transform(std::string_view text) {
    Matrix all;
    while (true) {
        while (!text.empty() && isBlank(text.front())) text.remove_prefix(1);
        std::size_t open = text.find('('), close = text.find(')');
        if (open == text.npos || close == text.npos || close < open) return all;
        std::string_view name = text.substr(0, open);
        while (!name.empty() && isBlank(name.back())) name.remove_suffix(1);
        auto one = oneTransform(name, numbers(text.substr(open + 1, close - open - 1)));
        if (!one) return all;
        all = all * *one;
        text.remove_prefix(close + 1);
    }
}

// --- paths ---

namespace {

class PathReader {
public:
    explicit PathReader(std::string_view data) : in_(data) {}

    Path read() {
        while (!in_.isEnd()) {
            char letter = in_.letter();
            if (!letter && (!command_ || command_ == 'z' || command_ == 'Z')) break;
            if (letter) {
                command_ = letter;
            } else if (command_ == 'M' || command_ == 'm') {
                command_ = command_ == 'M' ? 'L' : 'l';  // more points after the first are lines
            }
            if (path_.isEmpty() && command_ != 'M' && command_ != 'm') break;
            if (!step(command_ >= 'a', command_ & ~32)) break;
        }
        return std::move(path_);
    }

private:
    bool step(bool fRelative, char command) {
        base_ = fRelative ? at_ : Point();
        Point c1, c2, p;
        bool fCubic = false, fQuad = false;
        switch (command) {
            case 'M':
                if (!take(p)) return false;
                path_.moveTo(start_ = at_ = p);
                break;
            case 'L':
                if (!take(p)) return false;
                line(p);
                break;
            case 'H':
            case 'V': {
                auto value = in_.next();
                if (!value) return false;
                line(command == 'H' ? Point{base_.x + *value, at_.y} : Point{at_.x, base_.y + *value});
                break;
            }
            case 'C':
                if (!take(c1) || !take(c2) || !take(p)) return false;
                cubic(c1, c2, p);
                fCubic = true;
                break;
            case 'S':
                if (!take(c2) || !take(p)) return false;
                cubic(fCubic_ ? at_ * 2 - control_ : at_, c2, p);
                fCubic = true;
                break;
            case 'Q':
                if (!take(c1) || !take(p)) return false;
                quad(c1, p);
                fQuad = true;
                break;
            case 'T':
                if (!take(p)) return false;
                quad(fQuad_ ? at_ * 2 - control_ : at_, p);
                fQuad = true;
                break;
            case 'A':
                if (!arc()) return false;
                break;
            case 'Z':
                path_.close();
                at_ = start_;
                break;
            default:
                return false;
        }
        fCubic_ = fCubic;
        fQuad_ = fQuad;
        return true;
    }

    bool take(Point& p) {
        auto x = in_.next();
        auto y = x ? in_.next() : std::nullopt;
        if (!y) return false;
        p = base_ + Point{*x, *y};
        return true;
    }
    void line(Point p) { path_.lineTo(at_ = p); }
    void quad(Point c, Point p) { path_.quadTo(control_ = c, at_ = p); }
    void cubic(Point c1, Point c2, Point p) { path_.cubicTo(c1, control_ = c2, at_ = p); }

    bool arc() {
        auto rx = in_.next(), ry = rx ? in_.next() : std::nullopt, turn = ry ? in_.next() : std::nullopt;
        auto fLarge = turn ? in_.flag() : std::nullopt, fSweep = fLarge ? in_.flag() : std::nullopt;
        Point p;
        if (!fSweep || !take(p)) return false;
        arcTo(std::abs(*rx), std::abs(*ry), *turn * std::numbers::pi / 180, *fLarge, *fSweep, p);
        return true;
    }

    // From two ends to the middle of the ellipse, then in pieces of a quarter at most.
    void arcTo(double rx, double ry, double turn, bool fLarge, bool fSweep, Point to) {
        if (at_ == to) return;
        if (rx == 0 || ry == 0) return line(to);
        Matrix back = Matrix::rotation(-turn);
        Point half = back * ((at_ - to) * 0.5);
        double size = half.x * half.x / (rx * rx) + half.y * half.y / (ry * ry);
        if (size > 1) rx *= std::sqrt(size), ry *= std::sqrt(size), size = 1;
        double off = std::sqrt(std::max(1 / size - 1, 0.0)) * (fLarge == fSweep ? -1 : 1);
        Point middle{off * rx * half.y / ry, -off * ry * half.x / rx};
        double from = std::atan2((half.y - middle.y) / ry, (half.x - middle.x) / rx);
        double way = std::atan2((-half.y - middle.y) / ry, (-half.x - middle.x) / rx) - from;
        if (fSweep && way < 0) way += 2 * std::numbers::pi;
        if (!fSweep && way > 0) way -= 2 * std::numbers::pi;

        Matrix place = Matrix::translation((at_.x + to.x) / 2, (at_.y + to.y) / 2) * Matrix::rotation(turn) *
                       Matrix::translation(middle.x, middle.y) * Matrix::scaling(rx, ry);
        if (!std::isfinite(way)) return line(to);  // numbers beyond all reason
        int pieces = int(std::ceil(std::abs(way) / (std::numbers::pi / 2) - 1e-9));
        double step = way / pieces, reach = 4.0 / 3 * std::tan(step / 4);
        for (int i = 1; i <= pieces; ++i, from += step) {
            double c0 = std::cos(from), s0 = std::sin(from), c1 = std::cos(from + step), s1 = std::sin(from + step);
            path_.cubicTo(place * Point{c0 - reach * s0, s0 + reach * c0},
                          place * Point{c1 + reach * s1, s1 - reach * c1}, i == pieces ? to : place * Point{c1, s1});
        }
        at_ = to;
    }

    Numbers in_;
    Path path_;
    char command_ = 0;
    Point at_, start_, base_, control_;
    bool fCubic_ = false;  // the last step was a curve whose control point the next may mirror
    bool fQuad_ = false;
};

}  // namespace

Path path(std::string_view data) { return PathReader(data).read(); }

}  // namespace runtime::svg
