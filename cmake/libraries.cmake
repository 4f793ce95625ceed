# Everything the program calls but does not contain. All of it comes from the packages in src/packages.txt.
find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(embree 3 REQUIRED)
find_package(Boost 1.81 REQUIRED)
pkg_check_modules(ATLAS_PKG REQUIRED
  sdl2 SDL2_mixer x11 epoxy pangocairo pangoft2 fontconfig freetype2 icu-i18n icu-uc pugixml sqlite3 libcurl libpng libjpeg)
find_library(MESHOPTIMIZER_LIBRARY meshoptimizer REQUIRED)
find_library(QHULL_LIBRARY qhull_r REQUIRED)
find_library(TINYGLTF_LIBRARY tinygltf REQUIRED)

set(ATLAS_LIBRARY_INCLUDES ${ATLAS_PKG_INCLUDE_DIRS} ${Boost_INCLUDE_DIRS})
set(ATLAS_LIBRARIES ${ATLAS_PKG_LINK_LIBRARIES} embree ${MESHOPTIMIZER_LIBRARY} ${QHULL_LIBRARY} ${TINYGLTF_LIBRARY} Threads::Threads)
set(ATLAS_DEFINITIONS GLM_FORCE_LEFT_HANDED GLM_ENABLE_EXPERIMENTAL GLM_FORCE_XYZW_ONLY)
