using System.Reflection;
using Xunit.Sdk;
using Xunit.v3;

[assembly: TestFramework(typeof(Pavuro.Client.Tests.SharedWork))]

namespace Pavuro.Client.Tests;

/// <summary>
/// The engine exists once per process, so several processes share these tests: a free process takes the next test, and leaves a file with
/// its name in the PAVURO_TAKEN folder, so that no other process runs it again.
/// </summary>
public sealed class SharedWork : XunitTestFramework
{
    static readonly string? taken = Environment.GetEnvironmentVariable("PAVURO_TAKEN");

    protected override ITestFrameworkExecutor CreateExecutor(Assembly assembly) => new Executor(new(assembly, configFilePath: null));

    static bool Take(string name)
    {
        if (taken is null)
            return true;
        string file = Path.Combine(taken, name);
        try
        {
            using var mark = new FileStream(file, FileMode.CreateNew);
            return true;
        }
        catch (IOException) when (File.Exists(file))
        {
            return false;
        }
    }

    sealed class Executor(XunitTestAssembly tests) : XunitTestFrameworkExecutor(tests)
    {
        public override async ValueTask RunTestCases(IReadOnlyCollection<IXunitTestCase> testCases, IMessageSink executionMessageSink,
            ITestFrameworkExecutionOptions executionOptions, CancellationToken cancellationToken) =>
            await new Runner().Run(TestAssembly, testCases, executionMessageSink, executionOptions, cancellationToken);
    }

    sealed class Runner : XunitTestAssemblyRunner
    {
        protected override async ValueTask<RunSummary> RunTestCollection(XunitTestAssemblyRunnerContext ctxt,
            IXunitTestCollection testCollection, IReadOnlyCollection<IXunitTestCase> testCases)
        {
            var summary = new RunSummary();
            foreach (var test in testCases)
                if (Take(test.UniqueID))
                    summary.Aggregate(await base.RunTestCollection(ctxt, testCollection, [test]));
            return summary;
        }
    }
}
