/*
 * Registers the list components with the design, along with a texture loader and a player picture
 * from elsewhere. The types of the wheel picker go through RegisterForDevelopment instead.
 */
#include "setup.hpp"

#include "engine/design/register.hpp"
#include "foundation/quillop_config.hpp"
#include "grid.hpp"
#include "paged_list.hpp"
#include "shell/texts/localize.hpp"
#include "toolkit/pictures/player_picture.hpp"
#include "wheel_picker.hpp"
#include "wheels.hpp"

void toolkit::lists::Register(engine::Design& design) {
    // PagedList is abstract and cannot be created itself, so only its loading row is named here.
    design.Register<AsyncScrollerLoading, AsyncTextureLoader, PlayerPicture>();
    design.Register<Carousel, CarouselDrum, LerpSnap>();
    design.Register<Wheel, WheelControl, WheelControlImage, WheelItemName, WheelItemImage>();
    design.RegisterForDevelopment<WheelPickerMotion, WheelColorPicker, WheelColorPickerItem, WheelImagePicker,
                                  WheelImagePickerItem, WheelStringPicker, WheelStringPickerItem>();
    design.Register<UIGrid, UIGridRow, UIGridElement, OrientationStateDynamicGridAdjuster>();
}
