/*
 * Activates avatar modifiers on a simple avatar and checks what they add to it and what they leave
 * behind. Traces are measured by counting the components below the avatar, inactive ones included,
 * and by reading its scale. Run advances the engine in frames of 0.02 seconds, as the effects need
 * time to appear and to fade.
 */
using Pavuro.Client.Avatar;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Avatar;

/// <summary>What is seen of all that can act on an avatar.</summary>
public sealed class AvatarModifierTest : IDisposable
{
    readonly SceneObject pool = GameTemplates.Pool().Copy(), place = SceneObject.Create("Somebody");
    readonly Somebody somebody;

    public AvatarModifierTest() => somebody = place.Add(new Somebody { Body = AvatarTemplates.Body().Object.Copy(place).Get<QBBodyObject>()! });

    public void Dispose()
    {
        place.Destroy();
        pool.Destroy();
        Loop.Frame(0);
    }

    [Fact]
    public void Each_is_seen_as_long_as_it_acts_and_leaves_nothing_behind()
    {
        int before = Count(), seen = 0;
        foreach (var type in Enum.GetValues<AvatarModifierPackageType>())
        {
            var modifier = AvatarModifier.CreateFromType(type);
            // Types without a modifier are skipped, so the count of ten at the end must be changed
            // when a type gains or loses one.
            if (modifier == null)
                continue;
            seen++;
            modifier.Activate(somebody);
            Run(2);
            Assert.True(modifier != null && Count() > before, $"{type}");
            modifier!.Deactivate();
            Run(4);
            // The variable still holds a reference; the comparison with null is true because the
            // modifier has been destroyed.
            Assert.True(modifier == null, $"{type} stays");
            Assert.Equal((before, 1), (Count(), place.Transform.LocalScale.X));

            // Nobody sees it fade where the avatar itself is hidden.
            modifier = AvatarModifier.CreateFromType(type)!;
            modifier.Activate(somebody);
            place.SetActive(false);
            modifier.Deactivate();
            // One frame must be enough here, where the visible case gets four seconds.
            Loop.Frame(0.02f);
            place.SetActive(true);
            Assert.Equal((before, 1), (Count(), place.Transform.LocalScale.X));
        }
        Assert.Equal(10, seen);
    }

    [Fact]
    public void Who_is_small_trembles_before_he_grows_again_unless_it_begins_anew()
    {
        var modifier = AvatarModifier.CreateFromType(AvatarModifierPackageType.Shrunken)!;
        modifier.Activate(somebody);
        Run(2);
        Assert.Equal(0.25f, place.Transform.LocalScale.X, 0.001f);
        // At 27 seconds from the start he is still small, and at 29 he trembles. ResetTimeStamp
        // starts the time again, so at 34 he is back at 0.25 instead of grown.
        Run(25);
        Assert.Equal(0.25f, place.Transform.LocalScale.X, 0.001f);
        Run(2);
        Assert.NotEqual(0.25f, place.Transform.LocalScale.X, 0.001f);
        modifier.ResetTimeStamp();
        Run(5);
        Assert.Equal(0.25f, place.Transform.LocalScale.X, 0.001f);
    }

    static void Run(float seconds)
    {
        for (; seconds > 0; seconds -= 0.02f)
            Loop.Frame(0.02f);
    }

    int Count() => place.GetAllBelow<Component>(includeInactive: true).Count;

    sealed class Somebody : Component, IAffectedAvatar
    {
        public required QBBodyObject Body { get; init; }

        public bool IsLocal => false;

        public QBTeam Team => QBTeam.None;

        public float Size => 1;

        /// <summary>
        /// All three axes get the same value, so it is enough for the tests to check X.
        /// </summary>
        public void SetScale(float scale) => Transform.LocalScale = new(scale);
    }
}
