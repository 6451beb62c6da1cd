using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Serialized changes of single cubes.</summary>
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

    /// <summary>Whether a change is valid. Clients apply changes without checking them.</summary>
    public static bool CanBeBuilt(CubeDelta delta) => delta.HasCube ? CanBeBuilt(delta.Cube) : delta.Action == CubeAction.Deleted;

    /// <summary>The content of a cell, as a change.</summary>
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
