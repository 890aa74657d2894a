/*
 * Steps tasks as state machines. `Start` and `Wake` ask for a run; `RunTasks` steps whatever isn't
 * blocked until a whole pass finds nothing to do. Each step passes the state to `Process` and
 * takes the next one from it. However a task ends, `finish` marks it done, aborts what is below it
 * and takes it off its parent, but the object lives on until the end of a run, so pointers to it
 * hold during the steps.
 */
#include "xmpp/threads/Task.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Missing.h"

namespace carrom {

Task::Task(Task& parent) : parent_(&parent), runner_(parent.runner_) { parent.children_.push_back(this); }

Task::~Task() {
  if (parent_ && !done_) parent_->OnChildStopped(*this);  // an ended task may outlive its parent
}

void Task::own(std::unique_ptr<Task> task) { runner_->owned_.push_back(std::move(task)); }

void Task::Start() {
  if (state_ == STATE_INIT && !done_) runner_->StartTask(*this);
}

void Task::Wake() {
  if (done_ || !blocked_) return;
  blocked_ = false;
  runner_->WakeTasks();
}

void Task::Error() {
  error_ = true;
  Wake();
}

void Task::Abort() {
  abort();
  runner_->WakeTasks();  // a run destroys it
}

void Task::abort() {
  if (done_) return;
  aborted_ = true;
  // During its own step the task is still on the call stack, so `Step` finishes it afterwards.
  if (!busy_) finish(STATE_ERROR);
}

bool Task::AllChildrenDone() const {
  return std::all_of(children_.begin(), children_.end(), [](const Task* child) { return child->done_; });
}

void Task::AbortAllChildren() {
  while (!children_.empty()) {
    Task* child = children_.front();
    child->abort();
    // A child that is in its step is merely marked by `abort` and stays listed; without this the
    // loop would not end. For others it finds nothing to remove.
    OnChildStopped(*child);
  }
}

void Task::Step() {
  if (done_) {
    blocked_ = true;
    return;
  }
  if (error_) return finish(STATE_ERROR);
  // Stays in place when the step throws, and so ends the task.
  int next = STATE_ERROR;
  busy_ = blocked_ = true;  // what wakes the task during its step is not lost
  try {
    next = Process(state_);
  } catch (const std::exception& failure) {
    log("Task " + nameOf(typeid(*this)) + " failed: " + failure.what());
  }
  busy_ = false;
  if (aborted_) return finish(STATE_ERROR);
  if (next == STATE_BLOCKED) return;
  blocked_ = false;
  state_ = next;
  if (next == STATE_DONE || next == STATE_ERROR) return finish(next);
  ResetTimeout();
}

int Task::Process(int state) {
  if (TimedOut()) {
    // Cleared first, or a task that stays blocked after `OnTimeout` would time out again at once.
    ClearTimeout();
    const int next = OnTimeout();
    logDetail("============= SignalTimeout " + nameOf(typeid(*this)));
    Timeout();
    return next;
  }
  switch (state) {
    case STATE_INIT:
      return STATE_START;
    case STATE_START:
      return ProcessStart();
    case STATE_RESPONSE:
      return ProcessResponse();
    case STATE_DONE:
    case STATE_ERROR:
      return STATE_BLOCKED;
    // A class with states from `STATE_NEXT` on has to override this method and handle them.
    default:
      return STATE_ERROR;
  }
}

void Task::finish(int state) {
  state_ = state;
  // Marked before `Stop`, so that an abort coming back from there does nothing.
  done_ = blocked_ = true;
  ClearTimeout();
  Stop();
}

void Task::Stop() {
  AbortAllChildren();
  if (parent_) parent_->OnChildStopped(*this);
}

void Task::timeout_seconds(int seconds) {
  timeout_seconds_ = seconds;
  ResetTimeout();
}

// At 5000, 30 seconds give 35000, and the task times out once the clock is past that. One that
// hasn't taken its first step isn't timed.
void Task::ResetTimeout() {
  const bool counts = timeout_seconds_ > 0 && state_ != STATE_INIT && !done_;
  timeout_time_ = counts ? runner_->CurrentTime() + timeout_seconds_ * kSecToMsec : 0;
}

bool Task::TimedOut() const { return timeout_time_ > 0 && timeout_time_ < runner_->CurrentTime(); }

void TaskRunner::StartTask(Task& task) {
  tasks_.push_back(&task);
  WakeTasks();
}

// A call from within a step returns at once, and the outer run goes on. Passes repeat because a
// later task may wake an earlier one. Access is by index, as a step that starts a task can move
// the vector's storage.
void TaskRunner::RunTasks() {
  if (running_) return;
  running_ = true;
  for (bool stepped = true; stepped;) {
    stepped = false;
    for (std::size_t i = 0; i < tasks_.size(); ++i) {  // a step may start others
      for (; !tasks_[i]->blocked_; stepped = true) tasks_[i]->Step();
    }
  }
  running_ = false;
  std::erase_if(tasks_, [](const Task* task) { return task->done_; });
  const auto ended =
      std::stable_partition(owned_.begin(), owned_.end(), [](const auto& t) { return !t->done_; });
  // Ended tasks die when this local does, after both lists are in order, so their destructors meet
  // no half-changed list.
  const std::vector<std::unique_ptr<Task>> last(std::make_move_iterator(ended),
                                                std::make_move_iterator(owned_.end()));
  owned_.erase(ended, owned_.end());
}

// `WakeTasks` must not run tasks directly, as that would change the list under this loop.
void TaskRunner::PollTasks() {
  for (Task* task : tasks_)
    if (task->TimedOut()) task->Wake();
}

// Outside a run, everything is done after the aborts, so `RunTasks` steps nothing and just
// destroys the tasks, including those never started.
void TaskRunner::EndTasks() {
  AbortAllChildren();
  for (std::size_t i = 0; i < owned_.size(); ++i)
    owned_[i]->abort();  // also what was made below an ended task
  RunTasks();
}

}  // namespace carrom
