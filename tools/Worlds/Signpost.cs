using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>A board with text in both languages, because texts in worlds aren't translated.</summary>
static class Signpost
{
    /// <summary>In meters, for letters of the default size.</summary>
    const float LetterWidth = 0.15f, Middle = 2.1f;

    /// <param name="foot">Position between its posts, on the ground.</param>
    /// <param name="degrees">View direction of its readers.</param>
    /// <returns>The text object.</returns>
    public static WorldObjectNode Stand(Site site, string english, string german, Vector3 foot, float degrees)
    {
        int width = (int)MathF.Ceiling(LetterWidth * Math.Max(english.Length, german.Length) + 0.6f) | 1;
        site.Place(site.Model(Build(width)), foot, degrees);
        var toReader = -Vector3.Transform(Vector3.UnitZ, Site.Turned(degrees));
        return site.Write(english, german, foot + Middle * Vector3.UnitY + 0.05f * toReader, degrees);
    }

    static CubeModelBuilder Build(int width)
    {
        var sign = new CubeModelBuilder();
        int half = width / 2;
        for (int x = -half; x <= half; x++)
        {
            sign[x, 1, 0] = CubeShapes.Box(MaterialIds.Iron, 0, 2, 2, 4, 4, 3);
            sign[x, 2, 0] = CubeShapes.Box(MaterialIds.Iron, 0, 0, 2, 4, 3, 3);
        }
        foreach (int x in new[] { -half - 1, half + 1 })
            sign.Fill(x, 0, 0, x, 2, 0, CubeShapes.Box(MaterialIds.Wood, x < 0 ? 3 : 0, 0, 2, x < 0 ? 4 : 1, 4, 3));
        return sign;
    }
}
