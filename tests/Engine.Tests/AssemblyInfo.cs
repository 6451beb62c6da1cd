// There is one engine per process: its clocks, scenes and colliders are shared by all tests here.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
