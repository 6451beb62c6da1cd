using System.Diagnostics;
using System.Globalization;
using Pavuro.Bench;

// Prints "name value unit" for each benchmark whose name starts with one of the arguments, or for all without arguments. The value is the
// median of the runs after a warm-up. Each benchmark has its own process, because the runtime optimizes code for its previous use.
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;

var cases = typeof(IBenchmark).Assembly.GetTypes()
    .Where(type => type.IsAssignableTo(typeof(IBenchmark)) && !type.IsAbstract)
    .SelectMany(type => ((IBenchmark)Activator.CreateInstance(type)!).Cases)
    .Where(found => args.Length == 0
        || args.Any(prefix => found.Name.StartsWith(prefix, StringComparison.OrdinalIgnoreCase) || prefix == "=" + found.Name))
    .OrderBy(found => found.Name, StringComparer.Ordinal)
    .ToArray();

if (cases.Length != 1)
    return cases.Length > 0 && cases.Count(found => MeasureApart(found.Name)) == cases.Length ? 0 : 1;

var measured = cases[0];
try
{
    var run = measured.Prepare();
    if (!measured.IsCold)
        Repeat(run, 5, TimeSpan.FromSeconds(1));
    GC.Collect();
    var values = Repeat(run, measured.IsCold ? 3 : 9, TimeSpan.FromSeconds(2));
    values.Sort();
    Console.WriteLine($"{measured.Name} {values[values.Count / 2]:0.###} {measured.Unit}");
    return 0;
}
catch (Exception exception)
{
    // Programs that a benchmark has started end with this one.
    Console.Error.WriteLine($"{measured.Name} failed: {exception.Message}");
    return 1;
}

static bool MeasureApart(string name)
{
    using var process = Process.Start(Environment.ProcessPath!, [typeof(IBenchmark).Assembly.Location, "=" + name]);
    process.WaitForExit();
    return process.ExitCode == 0;
}

static List<double> Repeat(Func<double> run, int atLeast, TimeSpan time)
{
    var values = new List<double>();
    for (long start = Stopwatch.GetTimestamp(); values.Count < atLeast || Stopwatch.GetElapsedTime(start) < time;)
        values.Add(run());
    return values;
}
