/*
 * Shows that tests are found and run at all.
 */
namespace Pavuro.Network.Tests;
public class SmokeTest { [Fact] public void Runs() => Assert.Equal(2, 1 + 1); }
