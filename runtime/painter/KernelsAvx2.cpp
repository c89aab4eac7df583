// Built with AVX2 switched on, see CMakeLists.txt.
#ifdef __x86_64__
#define KERNELS_NAME avx2_kernels
#include "runtime/painter/Kernels.inc"
#endif
