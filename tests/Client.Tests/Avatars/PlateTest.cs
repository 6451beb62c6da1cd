/*
 * Checks that a nameplate moves to a new level or shield value over several frames instead of
 * jumping there.
 */
using Pavuro.Client.Avatars;
using Pavuro.Content;
using Pavuro.Engine;

namespace Pavuro.Client.Tests.Avatars;

/// <summary>Tests the nameplates of other players.</summary>
public sealed class PlateTest : IDisposable
{
    readonly AvatarNameplate plate = AvatarTemplates.Plate().Object.Copy().Get<AvatarNameplate>()!;

    Texture? Badge => plate.Badge.SharedMaterial!.MainTexture;

    float BadgeHeight => plate.Badge.Shapes[0].B.Y;

    public void Dispose() => Scenes.Clear();

    [Fact]
    public void LevelBadge_LevelChanges_ChangesDuringAnimation()
    {
        plate.Level = 4;
        var (first, size) = (Badge, BadgeHeight);
        Assert.Same(Assets.Texture("badges/level-4"), first);

        plate.Level = 100;
        Loop.Frame(0.2f);
        // After 0.2 seconds the badge has grown but still shows the old picture. The picture
        // changes by 0.3 seconds, while the badge is large, and the size is normal again by 0.6.
        // Level 100 uses the badge of level 60.
        Assert.Same(first, Badge);
        Assert.True(BadgeHeight > size * 1.5f);
        Loop.Frame(0.1f);
        Assert.Same(Assets.Texture("badges/level-60"), Badge);
        Loop.Frame(0.3f);
        Assert.Equal(size, BadgeHeight, 0.001f);
    }

    [Fact]
    public void ShieldBar_ValueChanges_MovesWithinOneSecond()
    {
        plate.Shield = 100;
        Loop.Frame(0.3f);
        // Reading the shield gives the value shown at the moment, not the one that was set.
        Assert.InRange(plate.Shield, 1, 99);
        float before = plate.Shield;
        plate.Shield = 0;
        Loop.Frame(0.05f);
        Assert.InRange(plate.Shield, before / 2, before);
        for (int frame = 0; frame < 20; frame++)
            Loop.Frame(0.05f);
        // The steps add up to slightly more than a second, after which the bar must have reached
        // exactly 0.
        Assert.Equal(0, plate.Shield);
    }
}
