#define KERNELS_NAME plain_kernels
#include "runtime/painter/Kernels.inc"

namespace runtime {

#ifdef __x86_64__
namespace avx2_kernels {
extern const Kernels table;
}

const Kernels& kernels() {
    static const bool fNewer = __builtin_cpu_supports("avx2");
    return fNewer ? avx2_kernels::table : plain_kernels::table;
}
#else
const Kernels& kernels() { return plain_kernels::table; }
#endif

}  // namespace runtime
