/*
 * Checks that UIElipsoidHelper moves points outside an ellipse along the line to its center onto
 * the edge and leaves inner points unchanged.
 */
using System.Numerics;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Foundation;

public class UIElipsoidHelperTest
{
    [Fact]
    public void Ellipse_PointOutside_IsClampedTowardCenter()
    {
        var oval = new UIElipsoidHelper(4, 2);
        Assert.Equal(new(1, -1), oval.Clamp(new(1, -1)));
        Assert.Equal(new(0, -2), oval.Clamp(new(0, -9)));
        var (far, clamped) = (new Vector2(8, 4), oval.Clamp(new(8, 4)));
        // Divided by the radii, (8, 4) becomes (2, 2), whose length is 2√2.
        Assert.Equal(2 * MathF.Sqrt(2), oval.NormalizedDistance(far), 1e-5f);
        Assert.Equal(1, oval.NormalizedDistance(clamped), 1e-5f);
        Assert.Equal(2, clamped.X / clamped.Y, 1e-5f);
        Assert.True(oval.IsIdentical(4, 2) && !oval.IsIdentical(4, 2.01f));
    }
}
