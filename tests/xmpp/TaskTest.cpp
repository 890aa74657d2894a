/*
 * Checks how tasks start, wait, end and are destroyed, on a single thread and with a clock that
 * moves only when a case moves it. Jobs append each step of their life to one string, so a run is
 * checked by comparing text, order included. Starting or waking a task only marks it; the work
 * happens in RunTasks, and PollTasks has to come before it for timeouts to be noticed.
 */
#include "xmpp/threads/Task.h"

#include <gtest/gtest.h>

#include <functional>
#include <stdexcept>
#include <string>

using namespace carrom;

namespace {

struct Runner : TaskRunner {
  std::int64_t now = 1000;
  // Tasks end here, while the overrides of this class can still be called; in the base destructor
  // they no longer could.
  ~Runner() override { EndTasks(); }
  void WakeTasks() override {}
  std::int64_t CurrentTime() const override { return now; }
};

struct Job : Task {
  std::string& log;
  std::string name;
  std::function<int(Job&)> start = [](Job&) { return STATE_DONE; };

  Job(Task& parent, std::string& to, std::string called) : Task(parent), log(to), name(std::move(called)) {}
  ~Job() override { log += "~" + name + " "; }
  int ProcessStart() override {
    log += name + " ";
    return start(*this);
  }
  int ProcessResponse() override { return STATE_BLOCKED; }
  int OnTimeout() override {
    log += name + "-late ";
    return STATE_DONE;
  }
  void Stop() override {
    // Asked before the base class stops the task. Any state but done counts as an error, also for
    // a job that never started.
    log += name + (GetState() == STATE_DONE ? "-done " : "-error ");
    Task::Stop();
  }
};

}  // namespace

TEST(Task, EndsWithAllBelowItAndIsDestroyedAfterTheRun) {
  std::string log;
  {
    Runner runner;
    auto& parent = runner.Create<Job>(log, "parent");
    parent.start = [&](Job& self) {
      auto& waiting = self.Create<Job>(log, "child");
      waiting.start = [](Job&) { return Task::STATE_RESPONSE; };
      waiting.Start();
      self.Create<Job>(log, "idle");
      // Creating and starting children must not have changed the parent's own state; otherwise it
      // would end here and show up in the log.
      return self.GetState() == Task::STATE_START ? Task::STATE_BLOCKED : Task::STATE_DONE;
    };
    parent.Start();
    // A second start adds nothing: the log names the parent once.
    parent.Start();
    runner.RunTasks();
    EXPECT_EQ(log, "parent child ");
    log.clear();
    parent.start = [](Job&) { return Task::STATE_DONE; };
    // Waking a blocked task runs the step it stopped in again, here with the new start function.
    parent.Wake();
    runner.RunTasks();
    EXPECT_EQ(log, "parent parent-done child-error idle-error ~parent ~child ~idle ");
    log.clear();
    runner.Create<Job>(log, "left");
  }
  EXPECT_EQ(log, "left-error ~left ");
}

TEST(Task, OneThatFailsHarmsNoOther) {
  std::string log;
  Runner runner;
  for (const std::string name : {"a", "b", "c"}) runner.Create<Job>(log, name).Start();
  auto& bad = runner.Create<Job>(log, "bad");
  bad.start = [](Job&) -> int { throw std::runtime_error("no"); };
  bad.Start();
  auto& aborted = runner.Create<Job>(log, "aborted");
  aborted.start = [](Job& self) {
    // The abort wins over the state returned after it, so the log shows an error.
    self.Abort();
    return Task::STATE_RESPONSE;
  };
  aborted.Start();
  runner.Create<Job>(log, "last").Start();
  runner.RunTasks();
  EXPECT_EQ(log,
            "a a-done b b-done c c-done bad bad-error aborted aborted-error last last-done "
            "~a ~b ~c ~bad ~aborted ~last ");
  EXPECT_TRUE(runner.AllChildrenDone());
}

// Times are in milliseconds. Job a waits from 1000, so 31000 is just in time and 31001 too late.
// Job b changes its state at 21000 and so lasts until 51000; it is late at 51001.
TEST(Task, TimesOutWhenItWaitsTooLongInOneState) {
  std::string log;
  Runner runner;
  Job* jobs[2];
  for (int i : {0, 1}) {
    auto& job = *(jobs[i] = &runner.Create<Job>(log, i ? "b" : "a"));
    job.start = [](Job&) { return Task::STATE_BLOCKED; };
    job.timeout_seconds(30);
    job.Timeout.add([&log] { log += "event "; });
    job.Start();
  }
  runner.RunTasks();
  runner.now += 20000;
  jobs[1]->start = [](Job&) { return Task::STATE_RESPONSE; };  // counts anew from here
  jobs[1]->Wake();
  runner.RunTasks();
  log.clear();
  runner.now += 10000;
  runner.PollTasks();
  runner.RunTasks();
  EXPECT_EQ(log, "");  // 30 s are not over 30 s
  runner.now += 1;
  runner.PollTasks();
  runner.RunTasks();
  EXPECT_EQ(log, "a-late event a-done ~a ");
  runner.now += 20000;
  runner.PollTasks();
  runner.RunTasks();
  EXPECT_EQ(log, "a-late event a-done ~a b-late event b-done ~b ");
}
