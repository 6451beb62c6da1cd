using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Changes of single cubes, back to back as they travel.</summary>
static class CubeDeltas
{
    /// <exception cref="EndOfStreamException">The last record is cut off.</exception>
    public static List<CubeDelta> Read(byte[] bytes)
    {
        var deltas = new List<CubeDelta>();
        var stream = new BytePacker(bytes);
        while (stream.Remaining > 0)
            deltas.Add(CubeDelta.Read(stream));
        return deltas;
    }

    /// <summary>Whether clients may get a change: they build it without a test.</summary>
    public static bool CanBeBuilt(CubeDelta delta) => delta.HasCube ? CanBeBuilt(delta.Cube) : delta.Action == CubeAction.Deleted;

    /// <summary>What a cell holds, told as a change of it.</summary>
    public static CubeDelta ContentOf(IntVector cell, Prototype prototype) =>
        prototype[cell] is { IsEmpty: false } cube ? new(CubeAction.Added, cell, cube) : new(CubeAction.Deleted, cell);

    static bool CanBeBuilt(CubeCell cube)
    {
        if (!cube.HasValidCorners)
            return false;
        for (var face = Face.Top; face <= Face.Right; face++)
            if (cube[face] >= Materials.Count)
                return false;
        return true;
    }
}
