using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Changes of single cubes, back to back as they travel.</summary>
static class CubeDeltas
{
    /// <summary>
    /// The changes in bytes that come from a client. Others build what they get without a test, so one record that is cut
    /// off or makes a cube that there can't be refuses them all.
    /// </summary>
    public static List<CubeDelta> Read(byte[] bytes)
    {
        var deltas = new List<CubeDelta>();
        var stream = new BytePacker(bytes);
        while (stream.Remaining > 0)
        {
            var delta = CubeDelta.Read(stream);
            if (delta.HasCube ? !CanBeBuilt(delta.Cube) : delta.Action != CubeAction.Deleted)
                throw new Refusal($"{delta.Action} with no such cube");
            deltas.Add(delta);
        }
        return deltas;
    }

    public static void Apply(IEnumerable<CubeDelta> deltas, Dictionary<IntVector, byte[]> cubes)
    {
        foreach (var delta in deltas)
            if (delta.HasCube)
                CubeDataPacker.AddCube(delta.Position, delta.Cube, cubes);
            else
                CubeDataPacker.RemoveCube(delta.Position, cubes);
    }

    static bool CanBeBuilt(CubeCell cube)
    {
        if (cube.IsEmpty || !cube.HasValidCorners)
            return false;
        for (var face = Face.Top; face <= Face.Right; face++)
            if (cube[face] >= Materials.Count)
                return false;
        return true;
    }
}
