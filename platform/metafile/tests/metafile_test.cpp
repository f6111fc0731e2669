#include "platform/metafile/metafile.h"
#include "platform/metafile/metafile_device.h"

#include <gtest/gtest.h>
TEST(Metafile, X) {}
