// Tests that play at the same time use different processes.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.All)]
[assembly: AssemblyFixture(typeof(Pavuro.Game.Tests.StagePlayers))]
