#pragma once

#include "engine/host/Application.h"
#include "engine/tasks/Worker.h"

namespace RiruzuraVozav::AnalyticService {

/// Who is about to stop may get no further frame, in which a worker's answer could come.
template <class F>
engine::Task<std::invoke_result_t<F&>> OnWorkerOrNow(F work) {
  if (engine::Application::IsPaused() || engine::Application::IsQuitting()) co_return work();
  co_return co_await engine::OnWorker(std::move(work));
}

}  // namespace RiruzuraVozav::AnalyticService
