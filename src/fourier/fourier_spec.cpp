// The specifications of the Fourier transforms of images: their sizes, and Init. FFT and DFT differ in how they name
// their sides and in the sizes that they report; their plans are the same.
#include <cmath>

#include "fourier/fourier.h"
#include "fourier/sizes.h"
#include "kuvi/fourier.h"

namespace kuvi::fourier {

// Works out how many bytes a two-dimensional transform needs, and builds its specification in the
// caller's memory. The exported functions pack their arguments into a Request, so one path serves
// orders and plain sizes alike. getSize has measure add up the plans and reports the sums; init
// calls measure again, for its checks and the work size, and then lays the specification and its
// plans end to end. The two must therefore agree on which plans exist and which are shared. Only
// scale serves the transforms later: each pass asks it for the factor of its own line length.
float FourierSpec::scale(Direction direction, int length) const {
  // Each pass takes the root of its own length, so a forward and an inverse transform together
  // divide by width times height. A length of 16 gives 0.25.
  if (flag == kuvFFTScaleBoth) return static_cast<float>(1 / std::sqrt(static_cast<double>(length)));
  const bool scaled = flag == (direction == Direction::forward ? kuvFFTScaleForward : kuvFFTScaleInverse);
  // kuvFFTScaleNone matches neither direction and so ends here with 1.
  return scaled ? 1 / static_cast<float>(length) : 1;
}

namespace {

// What a query or Init is asked for. The sides of an FFT are orders.
struct Request {
  FourierId id;
  int32_t x, y;
  FFTNormFlag flag;

  bool isFft() const { return id == complexFft || id == realFft; }
  Data data() const { return id == realFft || id == realDft ? Data::real : Data::complex; }
  // An order of 10 is a side of 1024. The shift needs an order that has been checked.
  int32_t length(int32_t side) const { return isFft() ? 1 << side : side; }
};

// 30 is the last order whose power of two fits an int32_t.
kuvStatus order(int32_t value) { return value < 0 || value > 30 ? kuvStatusBadOrder : kuvStatusOk; }

kuvStatus knownFlag(FFTNormFlag flag) {
  const bool known = flag == kuvFFTScaleForward || flag == kuvFFTScaleInverse || flag == kuvFFTScaleBoth ||
                     flag == kuvFFTScaleNone;
  return require(known, kuvStatusBadFlag);
}

// The sizes of the whole, without margins. Equal sides share their plan. Where the memory for Init is missing, the
// first line that needs it gives an error.
kuvStatus measure(Request request, bool initMemoryMissing, Sizes& total) {
  if (kuvStatus error = knownFlag(request.flag)) return error;
  total = {request.isFft() ? 128 : 64, 0, 0};
  Sizes line;
  // Leaves its sizes in `line`, which addWork reads, so each addWork counts the work of the plan
  // measured last.
  const auto addPlan = [&](Data data, int32_t side) -> kuvStatus {
    if (kuvStatus error = request.isFft() ? fftSizes(data, side, line) : dftSizes(data, side, line)) return error;
    total.spec += wholeLines(line.spec);
    total.init += wholeLines(line.init);
    // Null init memory is accepted as long as no plan asks for any.
    return initMemoryMissing && line.init > 0 ? kuvStatusNullPointer : kuvStatusOk;
  };
  // The largest need counts, not the sum, since the passes can use the same buffer in turn.
  const auto addWork = [&](int64_t bytesPerValue, int32_t side) {
    total.work = std::max(total.work, bytesPerValue * request.length(side) + line.work);
  };

  // The buffer holds four real rows, or eight complex columns, beside the work of one line.
  const bool real = request.data() == Data::real;
  if (kuvStatus error = addPlan(request.data(), request.x)) return error;
  addWork(real ? 16 : 0, request.x);
  if (request.y != request.x)
    if (kuvStatus error = addPlan(request.data(), request.y)) return error;
  // A real image needs both a real and a complex plan for its columns, even if it is square.
  if (real) {
    addWork(16, request.y);
    if (kuvStatus error = addPlan(Data::complex, request.y)) return error;
  }
  // Eight complex floats are 64 bytes, so columns of 1024 values take 65536 bytes beside the
  // line's own work.
  addWork(64, request.y);
  return fit(withMargins(total)) ? kuvStatusOk : request.isFft() ? kuvStatusBadOrder : kuvStatusBadSize;
}

kuvStatus getSize(Request request, int32_t* pSpecSize, int32_t* pInitSize, int32_t* pBufferSize) {
  const kuvStatus sides = request.isFft() ? order(request.x) : size({request.x, request.y});
  if (kuvStatus error = firstError(pointers(pSpecSize, pInitSize, pBufferSize), sides)) return error;
  Sizes sizes;
  if (kuvStatus error = measure(request, false, sizes)) return error;
  return report(withMargins(sizes), pSpecSize, pInitSize, pBufferSize);
}

template <class P>
const P* newPlan(Planner& planner, int length) {
  P* const plan = planner.take<P>();
  planner.plan(*plan, length);
  return plan;
}

// Arguments rejected by the first check leave the memory untouched.
kuvStatus init(Request request, void* pSpec, uint8_t* pMemInit) {
  if (kuvStatus error = request.isFft() ? firstError(order(request.x), order(request.y), pointers(pSpec))
                                        : firstError(pointers(pSpec), size({request.x, request.y})))
    return error;
  Planner planner(specOnCacheLine(pSpec), pMemInit);
  // Must be the first thing taken: fourierSpec looks for it at the very start of the aligned
  // block.
  FourierSpec& spec = *planner.take<FourierSpec>();
  // No FourierId is 0, so a specification that fails in measure is not left with a valid id. The
  // real one is written last.
  spec.id = 0;
  Sizes sizes;
  if (kuvStatus error = measure(request, pMemInit == nullptr, sizes)) return error;

  spec.width = request.length(request.x);
  spec.height = request.length(request.y);
  spec.flag = request.flag;
  spec.workBytes = static_cast<int32_t>(sizes.work);
  const bool square = spec.width == spec.height;
  // Complex columns are needed for either kind of data, and a square complex image uses this plan
  // for its rows too.
  spec.columns = newPlan<Plan>(planner, spec.height);
  if (request.data() == Data::complex) {
    spec.rows = square ? spec.columns.get() : newPlan<Plan>(planner, spec.width);
  } else {
    spec.realColumns = newPlan<RealPlan>(planner, spec.height);
    spec.realRows = square ? spec.realColumns.get() : newPlan<RealPlan>(planner, spec.width);
  }
  spec.id = request.id;
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::fourier

using namespace kuvi::fourier;

// The accuracy hint has no name because it changes nothing here.
#define KUVI_FOURIER_SPECS(DATA, FFT_ID, DFT_ID)                                                                      \
  kuvStatus kuviFFTGetSize_##DATA(int32_t orderX, int32_t orderY, FFTNormFlag flag, AccuracyHint, int32_t* pSpecSize, \
                                  int32_t* pInitSize, int32_t* pBufferSize) {                                         \
    return getSize({FFT_ID, orderX, orderY, flag}, pSpecSize, pInitSize, pBufferSize);                                \
  }                                                                                                                   \
  kuvStatus kuviFFTInit_##DATA(int32_t orderX, int32_t orderY, FFTNormFlag flag, AccuracyHint, FFT2DSpec* pSpec,      \
                               uint8_t* pMemInit) {                                                                   \
    return init({FFT_ID, orderX, orderY, flag}, pSpec, pMemInit);                                                     \
  }                                                                                                                   \
  kuvStatus kuviDFTGetSize_##DATA(kuviSize roiSize, FFTNormFlag flag, AccuracyHint, int32_t* pSpecSize,               \
                                  int32_t* pInitSize, int32_t* pBufferSize) {                                         \
    return getSize({DFT_ID, roiSize.width, roiSize.height, flag}, pSpecSize, pInitSize, pBufferSize);                 \
  }                                                                                                                   \
  kuvStatus kuviDFTInit_##DATA(kuviSize roiSize, FFTNormFlag flag, AccuracyHint, DFT2DSpec* pSpec,                    \
                               uint8_t* pMemInit) {                                                                   \
    return init({DFT_ID, roiSize.width, roiSize.height, flag}, pSpec, pMemInit);                                      \
  }
KUVI_FOURIER_SPECS(C_32fc, complexFft, complexDft)
KUVI_FOURIER_SPECS(R_32f, realFft, realDft)
#undef KUVI_FOURIER_SPECS
