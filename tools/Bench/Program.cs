using System.Diagnostics;
using System.Globalization;
using Pavuro.Bench;

// Prints "name value unit" for each case whose name begins with one of the arguments, or for all: the median of the runs
// that follow a warm-up.
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;

var cases = typeof(IBenchmark).Assembly.GetTypes()
    .Where(type => type.IsAssignableTo(typeof(IBenchmark)) && !type.IsAbstract)
    .SelectMany(type => ((IBenchmark)Activator.CreateInstance(type)!).Cases)
    .Where(found => args.Length == 0 || args.Any(prefix => found.Name.StartsWith(prefix, StringComparison.OrdinalIgnoreCase)))
    .OrderBy(found => found.Name, StringComparer.Ordinal)
    .ToArray();

bool allMeasured = cases.Length > 0;
foreach (var measured in cases)
{
    try
    {
        var run = measured.Prepare();
        if (!measured.IsCold)
            Repeat(run, 5, TimeSpan.FromSeconds(1));
        GC.Collect();
        var values = Repeat(run, measured.IsCold ? 3 : 9, TimeSpan.FromSeconds(2));
        values.Sort();
        Console.WriteLine($"{measured.Name} {values[values.Count / 2]:0.###} {measured.Unit}");
    }
    catch (Exception exception)
    {
        // The others go on, and the programs that a case has started end with this one.
        Console.Error.WriteLine($"{measured.Name} can't be measured. {exception.Message}");
        allMeasured = false;
    }
}
return allMeasured ? 0 : 1;

static List<double> Repeat(Func<double> run, int atLeast, TimeSpan time)
{
    var values = new List<double>();
    for (long start = Stopwatch.GetTimestamp(); values.Count < atLeast || Stopwatch.GetElapsedTime(start) < time;)
        values.Add(run());
    return values;
}
