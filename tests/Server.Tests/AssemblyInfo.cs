// Each test has its own server and waits for its responses. So a few more of them run at the same time than there are cores.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.All, MaxThreads = 10)]
