// Everything this library offers.
#ifndef KUVI_H
#define KUVI_H

#include "kuvi/alpha.h"
#include "kuvi/arith.h"
#include "kuvi/border.h"
#include "kuvi/box.h"
#include "kuvi/compare.h"
#include "kuvi/convert.h"
#include "kuvi/core.h"
#include "kuvi/extrema.h"
#include "kuvi/filter.h"
#include "kuvi/fixed_filters.h"
#include "kuvi/fourier.h"
#include "kuvi/geometry.h"
#include "kuvi/gradient.h"
#include "kuvi/histogram.h"
#include "kuvi/hog.h"
#include "kuvi/logic.h"
#include "kuvi/lut.h"
#include "kuvi/math.h"
#include "kuvi/median.h"
#include "kuvi/moments.h"
#include "kuvi/morphology.h"
#include "kuvi/remap.h"
#include "kuvi/reorder.h"
#include "kuvi/resize.h"
#include "kuvi/similarity.h"
#include "kuvi/stats.h"
#include "kuvi/test_images.h"
#include "kuvi/vision.h"

#endif
