#include "scenes/CCMainCtiyScene.h"

CCMainCtiyScene::CCMainCtiyScene() = default;
