/*
 * Assembles the island in a fixed order: the land is shaped and turned into cubes, these are dug,
 * worn and partly changed to clay, and only then handed to the site. The builders that follow add
 * their objects and read heights from site.Land.
 */
namespace Pavuro.Worlds;

/// <summary>The default world of every new server.</summary>
static class Island
{
    const int Reach = 76;

    public static Site Build()
    {
        var site = new Site(Reach);
        Ground.Shape(site.Land);
        var terrain = site.Land.ToCubes();
        Cave.Dig(terrain);
        CrystalBridge.Dig(terrain);
        // Rock is rough, but its tops stay level.
        terrain.Wear([MaterialIds.Rock, MaterialIds.DarkRock, MaterialIds.Snow], (point, x, _, z) =>
        {
            // Bit 0 decides about x and bit 1 about z: a hash ending in binary 10 gives (0, 0, z).
            uint chance = Noise.Hash(point.X, point.Y, point.Z);
            return ((int)(chance & 1) * x, 0, (int)(chance >> 1 & 1) * z);
        });
        // Follows the wear, since it keeps the corners of the cubes but replaces their materials.
        Quarry.Open(terrain);
        site.Finish(terrain);

        Harbor.Build(site);
        Village.Build(site);
        Farm.Build(site);
        Bridge.Build(site);
        Lighthouse.Build(site);
        Cave.Furnish(site);
        CrystalBridge.Build(site);
        TreeHouse.Build(site);
        Vehicles.Park(site);
        Stars.Hang(site);
        Treasure.Lay(site);
        Balloon.Tether(site);
        Rainbow.Span(site);
        Woods.Plant(site);
        Sounds.Place(site);
        // Above the star in the far forest.
        site.PlaceOculus(new(84, site.Land.HeightAt(84, 104) + 1, 104), 12, 8);
        return site;
    }
}
