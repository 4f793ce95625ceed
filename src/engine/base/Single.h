// Services that exist once, made at their first use and kept until the program ends: `static T& Instance() { return
// Single<T>::Instance(); }`. Tests start each case with fresh ones.
#pragma once

#include <functional>
#include <memory>

namespace engine {

// Ends all single instances, the youngest first.
void ResetSingles();

namespace single_detail {
void OnReset(std::function<void()> reset);
}

template <class T>
class Single {
public:
    static T& Instance() {
        if (!_instance) {
            _instance = Make();
            single_detail::OnReset([] { _instance.reset(); });
        }
        return *_instance;
    }
    static bool Exists() { return _instance != nullptr; }

private:
    static std::shared_ptr<T> Make() { return std::shared_ptr<T>(new T()); }
    static inline std::shared_ptr<T> _instance;
};

}  // namespace engine
