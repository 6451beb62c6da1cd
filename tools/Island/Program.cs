using System.Diagnostics;
using Pavuro.Island;
using Pavuro.Server;

// Builds the world that the first start of every server opens with. Run it from the top of the repository.
var time = Stopwatch.StartNew();
var island = new Island();
Ground.Shape(island.Land);
var terrain = island.Land.ToCubes();
Cave.Dig(terrain);
CrystalBridge.Dig(terrain);
// Rock is rough, but its tops stay level.
terrain.Wear([Stuff.Rock, Stuff.DarkRock, Stuff.Snow], (point, x, _, z) =>
{
    uint chance = Noise.Hash(point.X, point.Y, point.Z);
    return ((int)(chance & 1) * x, 0, (int)(chance >> 1 & 1) * z);
});
Quarry.Open(terrain);
island.Finish(terrain);

Harbour.Build(island);
Village.Build(island);
Farm.Build(island);
Bridge.Build(island);
Lighthouse.Build(island);
Cave.Furnish(island);
CrystalBridge.Build(island);
TreeHouse.Build(island);
Woods.Plant(island);
Sounds.Place(island);

string path = Path.Combine("assets", "worlds", "sample.world");
WorldFile.Save(island.World, path);
Console.WriteLine($"{island.CubeCount:N0} cubes, {island.World.ObjectCount} objects, {new FileInfo(path).Length / 1024} KB, {time.Elapsed.TotalSeconds:F1} s");
