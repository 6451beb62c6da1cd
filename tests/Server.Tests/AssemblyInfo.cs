// Each test has a server of its own, and most of them only wait: more of them run at a time than there are cores.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.All, MaxThreads = 24)]
