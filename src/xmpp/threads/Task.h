#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/Event.h"

namespace carrom {

class TaskRunner;

// A piece of work that a runner steps until it has to wait, is done, or fails. Tasks form a tree: when one
// ends, all below it are aborted. The runner owns its tasks from their creation and destroys them after they
// have ended:
//
//   auto& task = client.Create<LeaveTableTask>();
//   task.Timeout.add(...);
//   task.Start();
//
// A step returns the next state, or `STATE_BLOCKED` to wait until `Wake`. One that throws ends the task with
// `STATE_ERROR`. All of it runs on the runner's thread.
class Task {
 public:
  enum TaskState {
    STATE_BLOCKED = -1,
    STATE_INIT = 0,
    STATE_START = 1,
    STATE_DONE = 2,
    STATE_ERROR = 3,
    STATE_RESPONSE = 4,
    STATE_NEXT = 5  // from here on a class may have states of its own
  };

  static constexpr std::int64_t kSecToMsec = 1000, kMsecTo100ns = 10000,
                                kSecTo100ns = kSecToMsec * kMsecTo100ns;

  Event<> Timeout;  // raised after `OnTimeout`

  explicit Task(Task& parent);
  Task(const Task&) = delete;
  Task& operator=(const Task&) = delete;
  virtual ~Task();

  // Makes a task below this one.
  template <class T, class... Args>
  T& Create(Args&&... args) {
    auto task = std::make_unique<T>(*this, std::forward<Args>(args)...);
    T& made = *task;
    own(std::move(task));
    return made;
  }

  void Start();  // once; a task that isn't new is left alone
  void Wake();
  void Error();  // ends the task with an error at its next step
  void Abort();  // ends the task with an error now, or after the step that it is in; also one never started

  int GetState() const { return state_; }
  bool IsDone() const { return done_; }
  bool AllChildrenDone() const;

  // A task that waits longer than this for its next state times out; 0 means never. The time counts from each
  // change of state, and is looked at when the runner polls its tasks.
  void timeout_seconds(int seconds);

  // The nearest task upwards that answers to the code.
  virtual Task* GetParent(int code) { return parent_ ? parent_->GetParent(code) : nullptr; }

 protected:
  explicit Task(TaskRunner* self) : runner_(self) {}

  virtual int ProcessStart() = 0;
  virtual int ProcessResponse() { return STATE_DONE; }
  virtual int OnTimeout() { return STATE_DONE; }
  virtual int Process(int state);
  virtual void Stop();  // the task has ended; what overrides it calls it last

  void ClearTimeout() { timeout_time_ = 0; }
  void AbortAllChildren();
  TaskRunner& GetRunner() { return *runner_; }

 private:
  friend class TaskRunner;
  void own(std::unique_ptr<Task> task);
  void Step();
  void abort();
  void finish(int state);
  void OnChildStopped(Task& child) { std::erase(children_, &child); }
  void ResetTimeout();
  bool TimedOut() const;

  Task* parent_ = nullptr;
  TaskRunner* runner_;
  std::vector<Task*> children_;
  int state_ = STATE_INIT;
  bool blocked_ = false, done_ = false, error_ = false;
  bool busy_ = false, aborted_ = false;  // in a step; to end after it
  int timeout_seconds_ = 0;
  std::int64_t timeout_time_ = 0;  // 0: none set
};

// Steps the tasks below it, in the order in which they were started, until all of them wait.
class TaskRunner : public Task {
 public:
  TaskRunner() : Task(this) {}

  void RunTasks();   // also destroys what has ended
  void PollTasks();  // wakes the tasks that have timed out

 protected:
  virtual void WakeTasks() = 0;                  // has `RunTasks` called soon
  virtual std::int64_t CurrentTime() const = 0;  // milliseconds

  int ProcessStart() override { return STATE_DONE; }
  void EndTasks();  // for the destructor of the class that holds tasks or what they use

 private:
  friend class Task;
  void StartTask(Task& task);

  std::vector<Task*> tasks_;                  // started
  std::vector<std::unique_ptr<Task>> owned_;  // all of them
  bool running_ = false;
};

}  // namespace carrom
