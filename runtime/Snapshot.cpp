#include "runtime/Snapshot.h"

#include "runtime/Player.h"
#include "runtime/Recorder.h"

namespace runtime {

void drawObject(Pixels& target, const DisplayObject& object, const Matrix& matrix, const ColorTransform& color,
                BlendMode blend) {
    DrawList list;
    const bool fLayer = blend != BlendMode::Normal || !color.isIdentity();
    if (fLayer) {
        DrawCommand& layer = list.commands.emplace_back();
        layer.kind = DrawCommand::Layer;
        layer.blend = blend;
        layer.bounds = {0, 0, double(target.width()), double(target.height())};
        if (!color.isIdentity()) {
            layer.color = 0;
            list.colors.push_back(color);
        }
    }
    Recorder recorder(list);
    object.record(recorder, matrix);
    if (fLayer) list.commands.emplace_back().kind = DrawCommand::End;
    drawOver(list, target);
}

}  // namespace runtime
