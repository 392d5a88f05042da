#include "setup.hpp"

#include "engine/design/register.hpp"
#include "engine/drawing/portrait.hpp"
#include "engine/records/files.hpp"
#include "engine/records/picture_files.hpp"
#include "engine/ui/picture.hpp"
#include "foundation/text_tools.hpp"
#include "render_tool.hpp"

void devtools::render::Register(engine::Design& design) { design.Register<ObjectToTextureRenderer, RenderAndSave>(); }
