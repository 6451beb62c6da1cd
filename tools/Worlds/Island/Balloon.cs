using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>
/// A balloon that rises and descends beside the path and pauses at both ends, so that players can get on and off. Moving objects can't
/// pause, but a balloon that descends onto a rising object stands still.
/// </summary>
static class Balloon
{
    const float Speed = 3.5f, Way = 14;

    /// <summary>Height above the ground at which players step into the basket.</summary>
    const int Landing = 3;

    static readonly Vector3 place = new(18, 6, -88);

    public static void Tether(Site site)
    {
        site.Place(site.Model(Stairs()), place);
        // Moves three times as far, hidden deep in the mountain.
        var stone = new CubeModelBuilder();
        stone.Put(0, 0, 0, MaterialIds.Rock);
        var hidden = site.Move(site.Model(stone), new(Ground.Mountain.X, 8, Ground.Mountain.Y + 20), 0, ("Velocity", $"0 {Speed} 0"),
            ("Distance", 3 * Way));
        site.Move(site.Model(Build()), place + new Vector3(0, Landing - 0.5f, 0), 0, ("Velocity", $"0 {-Speed} 0"), ("Distance", Way),
            ("ParentID", hidden.Id));
    }

    /// <summary>Its floor is in the cells of height 0.</summary>
    static CubeModelBuilder Build()
    {
        const int Half = 2;
        var balloon = new CubeModelBuilder();
        balloon.Fill(-Half, 0, -Half, Half, 0, Half, MaterialIds.Wood);
        foreach (int turn in new[] { 0, 1, 2, 3 })
        {
            var side = balloon.From(0, 0, 0, turn);
            // Open towards the stairs.
            if (turn != 1)
                side.Fill(1 - Half, 1, -Half, Half - 1, 1, -Half, CubeShapes.Box(MaterialIds.DarkWood, 0, 0, 0, 4, 3, 1));
            side.Fill(-Half, 1, -Half, -Half, 6, -Half, CubeShapes.Box(MaterialIds.DarkWood, 0, 0, 0, 2, 4, 2));
        }
        balloon.Ball(0, 14, 0, 7.4f, MaterialIds.Red, 8.4f);
        foreach (var cell in balloon.Cells.Keys.Where(cell => cell.Y > 6).ToArray())
            if ((int)MathF.Floor((MathF.Atan2(cell.Z, cell.X) + MathF.PI) / (MathF.PI / 4)) % 2 == 0)
                balloon.Put((int)cell.X, (int)cell.Y, (int)cell.Z, MaterialIds.Cream);
        // Removes the invisible inside.
        foreach (var cell in balloon.Cells.Keys.Where(balloon.IsBuried).ToArray())
            balloon[(int)cell.X, (int)cell.Y, (int)cell.Z] = default;
        return balloon;
    }

    static CubeModelBuilder Stairs()
    {
        var stairs = new CubeModelBuilder();
        for (int i = 0; i < Landing; i++)
        {
            stairs.Fill(-4 - i, 0, -1, -4 - i, Landing - 1 - i, 1, MaterialIds.DarkWood);
            stairs.Fill(-4 - i, Landing - 1 - i, -1, -4 - i, Landing - 1 - i, 1, CubeShapes.Of(MaterialIds.Wood,
                (x, y, z) => (4 * x, y == 0 ? 0 : 4 * x, 4 * z)));
        }
        stairs.Fill(-3, 0, -1, -3, Landing - 1, 1, MaterialIds.Wood);
        return stairs;
    }
}
