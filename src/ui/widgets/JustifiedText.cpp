#include "ui/widgets/JustifiedText.h"

namespace atlas {

REGISTER_CLASS(JustifiedText);

}  // namespace atlas
