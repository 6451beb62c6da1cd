// Each test has a server of its own and waits for its answers: a few more of them run at a time than there are cores.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.All, MaxThreads = 10)]
