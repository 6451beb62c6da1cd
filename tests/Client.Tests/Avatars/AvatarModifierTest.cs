/*
 * Activates the visible effects on a minimal avatar, steps the engine loop by hand and looks at
 * what is left in the scene. Somebody provides what an effect needs from an avatar and applies the
 * scale to the object it sits on, which is why the tests read the scale of that place. Touched
 * counts the interactions that reach another player.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.World;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Avatars;

/// <summary>Tests the visible effects on avatars.</summary>
public sealed class AvatarModifierTest : IDisposable
{
    readonly SceneObject pool = GameTemplates.Pool().Copy(), place = SceneObject.Create("Somebody");
    readonly Somebody somebody;

    public AvatarModifierTest() =>
        somebody = place.Add(new Somebody { Body = AvatarTemplates.Body().Object.Copy(place).Get<QBBodyObject>()! });

    public void Dispose()
    {
        place.Destroy();
        pool.Destroy();
        Loop.Frame(0);
    }

    [Fact]
    public void EachModifier_ActivatedAndEnded_LeavesNothingBehind()
    {
        int before = Count(), seen = 0;
        foreach (var type in Enum.GetValues<AvatarModifierPackageType>())
        {
            // Types without a visible effect give null and are skipped. The check of the counter
            // after the loop keeps the test from passing if that happened to nearly all of them.
            var modifier = AvatarModifier.CreateFromType(type);
            if (modifier == null)
                continue;
            seen++;
            modifier.Activate(somebody);
            Run(2);
            Assert.True(modifier != null && Count() > before, $"{type}");
            modifier!.Deactivate();
            Run(4);
            // The variable is not assigned in between, so this relies on the engine's comparison,
            // which treats a destroyed component as equal to null.
            Assert.True(modifier == null, $"{type} stays");
            Assert.Equal((before, 1), (Count(), place.Transform.LocalScale.X));

            // If the avatar is hidden, the effect ends without fading.
            modifier = AvatarModifier.CreateFromType(type)!;
            modifier.Activate(somebody);
            place.SetActive(false);
            modifier.Deactivate();
            // A single short frame has to be enough here, in contrast to the four seconds allowed
            // above.
            Loop.Frame(0.02f);
            place.SetActive(true);
            Assert.Equal((before, 1), (Count(), place.Transform.LocalScale.X));
        }
        Assert.InRange(seen, 10, int.MaxValue);
    }

    [Fact]
    public void ShrunkenAvatar_EffectNearlyOver_TremblesUnlessRenewed()
    {
        var modifier = AvatarModifier.CreateFromType(AvatarModifierPackageType.Shrunken)!;
        modifier.Activate(somebody);
        Run(2);
        Assert.Equal(0.25f, place.Transform.LocalScale.X, 0.001f);
        // After 27 seconds the size is still steady, and after 29 it trembles. Resetting the time
        // stamp makes it steady again.
        Run(25);
        Assert.Equal(0.25f, place.Transform.LocalScale.X, 0.001f);
        Run(2);
        Assert.NotEqual(0.25f, place.Transform.LocalScale.X, 0.001f);
        modifier.ResetTimeStamp();
        Run(5);
        Assert.Equal(0.25f, place.Transform.LocalScale.X, 0.001f);
    }

    /// <summary>Two hits that reach the other players together cancel the first effect and start the second.</summary>
    [Fact]
    public void EnlargedAvatar_ShrunkenInSameFrame_StaysSmall()
    {
        var before = AvatarModifier.CreateFromType(AvatarModifierPackageType.Enlarged)!;
        before.Activate(somebody);
        Run(2);
        // No frame runs between the end of the first effect and the start of the second. If the
        // first still restored the normal size afterwards, the scale would not settle at 0.25.
        before.Deactivate();
        AvatarModifier.CreateFromType(AvatarModifierPackageType.Shrunken)!.Activate(somebody);
        Run(5);
        Assert.Equal(0.25f, place.Transform.LocalScale.X, 0.001f);
    }

    /// <summary>
    /// Frames of 0.05 seconds give 20 frames in the second and allow 16 to 21 hits, about one for
    /// each frame. Frames of 0.005 seconds give 200, but only 24 to 31 hits are accepted.
    /// </summary>
    [Theory]
    [InlineData(0.05f, 20)]
    [InlineData(0.005f, 30)]
    public void MutantTouch_AnyFrameRate_HitsAtLimitedRate(float frame, int max)
    {
        somebody.IsLocal = true;
        var other = SceneObject.Create("Other");
        other.Layer = LayerUtil.GetLayerNumber(LayerFlags.Player);
        other.Add(new CapsuleCollider());
        other.Add(new Somebody { Body = somebody.Body });
        var touched = other.Add(new Touched { LooksForParent = false });
        var modifier = AvatarModifier.CreateFromType(AvatarModifierPackageType.Mutant)!;
        modifier.Activate(somebody);
        for (float seconds = 0; seconds < 1; seconds += frame)
            Loop.Frame(frame);
        Assert.InRange(touched.Hits, max * 0.8f, max + 1);
        other.Destroy();
    }

    static void Run(float seconds)
    {
        for (; seconds > 0; seconds -= 0.02f)
            Loop.Frame(0.02f);
    }

    /// <summary>
    /// Inactive components count too, so an effect that is only switched off is still noticed as a
    /// leftover.
    /// </summary>
    int Count() => place.GetAllBelow<Component>(includeInactive: true).Count;

    sealed class Somebody : Component, IAffectedAvatar
    {
        public required QBBodyObject Body { get; init; }

        public bool IsLocal { get; set; }

        public QBTeam Team => QBTeam.None;

        public float Size => 1;

        public void SetScale(float scale) => Transform.LocalScale = new(scale);
    }

    sealed class Touched : InteractionDataHandlerBase
    {
        public int Hits { get; private set; }

        public override QBTeam Team => QBTeam.None;

        /// <summary>
        /// Counts the hit and reports true, because the counter is at least 1 after the increment.
        /// </summary>
        public override bool HandleInteraction(InteractionData data, bool local) => ++Hits > 0;
    }
}
