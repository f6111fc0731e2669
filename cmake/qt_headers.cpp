// Carries the precompiled headers of every library; see plant.cmake.
