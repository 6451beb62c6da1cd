/*
 * Checks the byte form of a hit in both directions. Each row of Hits is built, written and read
 * back, and the result must equal the first hit. Values that follow from the kind of hit, or that
 * are zero, too small or not finite, take no bytes.
 */
using System.Numerics;

namespace Pavuro.Model.Tests;

public class InteractionDataTest
{
    /// <summary>
    /// The first byte holds flags for what follows, in this order: 1 for the kind, 2 for the
    /// damage, 4 for the impulse, 8 for the cause. 0D is 1 + 4 + 8, so the shotgun row has no
    /// damage bytes, and its 13 comes from the kind.
    /// </summary>
    public static TheoryData<string, InteractionData, float> Hits => new()
    {
        { "0D 07 3F 80 00 00 00 00 00 00 00 00 00 00 0C",
            new(InteractionPackageType.ShotgunHit, Vector3.UnitX, PlayerKilledByType.Shotgun), 13 },
        { "02 40 A0 00 00", new(InteractionPackageType.None, 5), 5 },
        { "01 04", new(InteractionPackageType.RailGunHit), 100 },
        { "00", new(InteractionPackageType.None), 0 },
        { "0B 08 40 00 00 00 0D", new(InteractionPackageType.FlamethrowerHit, 2, PlayerKilledByType.FlameThrower), 2 },
        { "01 08", new(InteractionPackageType.FlamethrowerHit, float.NaN, new Vector3(0.001f, 0.001f, 0.001f)), 0 },
        { "01 08", new(InteractionPackageType.FlamethrowerHit, new Vector3(float.PositiveInfinity, 0, 0)), 0 },
    };

    [Theory, MemberData(nameof(Hits), DisableDiscoveryEnumeration = true)]
    public void Hit_WrittenAndRead_OmitsValuesOfItsKind(string bytes, InteractionData hit, float damage)
    {
        Assert.Equal(damage, hit.Damage);
        Assert.Equal(bytes, Hex.Text(hit.ToByteArray()));
        Assert.Equal(hit, new InteractionData(Hex.Bytes(bytes)));
    }

    [Fact]
    public void Hit_DamageDefinedByItsKind_Throws()
    {
        var error = Assert.Throws<ArgumentException>(() => new InteractionData(InteractionPackageType.SwordHit, 20));
        Assert.Equal("Both sharedValues.damage and construction argument damage defined for type: SwordHit", error.Message);
        // NaN is refused as well, so for such a kind the argument is rejected before its value
        // matters.
        Assert.Throws<ArgumentException>(() => new InteractionData(InteractionPackageType.SwordHit, float.NaN));
    }

    [Fact]
    public void Hit_InvalidNumbersReceived_BecomeZero()
    {
        // 06 announces damage and impulse. The damage is NaN and the impulse is (1, infinity, 0);
        // one bad component clears the whole vector.
        var hit = new InteractionData(Hex.Bytes("06 7F C0 00 00 3F 80 00 00 7F 80 00 00 00 00 00 00"));
        Assert.Equal((0f, Vector3.Zero), (hit.Damage, hit.Impulse));
        // The flag promises a float of four bytes, but two are left.
        Assert.Throws<EndOfStreamException>(() => new InteractionData(Hex.Bytes("02 3F 80")));
    }
}
