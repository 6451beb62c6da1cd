using System.Diagnostics;
using Pavuro.Server;
using Pavuro.Worlds;

// Builds the worlds that come with the server, or only the named ones. Run it in the root folder of the repository.
var worlds = new Dictionary<string, Func<Site>> { ["sample"] = Island.Build, ["arena"] = Arena.Build, ["race"] = Race.Build,
    ["hunt"] = Hunt.Build, ["garden"] = Garden.Build };
foreach (string name in args.Length > 0 ? args : [.. worlds.Keys])
{
    var time = Stopwatch.StartNew();
    var site = worlds[name]();
    string path = Path.Combine("assets", "worlds", name + ".world");
    WorldFile.Save(site.World, path);
    Console.WriteLine(
        $"{name}: {site.CubeCount:N0} cubes, {site.World.ObjectCount} objects, {new FileInfo(path).Length / 1024} KB, {time.Elapsed.TotalSeconds:F1} s");
}
