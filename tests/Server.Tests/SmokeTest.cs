/*
 * Checks one sum, which shows that the test runner finds and runs tests.
 */
namespace Pavuro.Server.Tests;
public class SmokeTest { [Fact] public void Runs() => Assert.Equal(2, 1 + 1); }
