// All tests here share the engine's state, which exists once per process: clocks, scenes and colliders.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
