/*
 * Checks the poses that AvatarLimbManagerRemote adds to the animated body, and the recognition of
 * nods and shakes from swings of the view. A test sets a view, a direction to point in, an emote
 * or a hit, lets time pass with Run and compares the directions of bones. Run plays a frame of the
 * animation first and then updates the limbs, so the results contain both.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Avatars;

/// <summary>Tests how avatars look, point and play emotes.</summary>
public sealed class LimbsTest : IDisposable
{
    readonly SceneObject somebody = SceneObject.Create("Somebody");
    readonly QBBodyObject body;
    readonly AvatarLimbManagerRemote limbs;

    public LimbsTest()
    {
        body = AvatarTemplates.Body().Object.Copy(somebody).Get<QBBodyObject>()!;
        body.BoneAnimation.Attach(null, isLocal: true);
        // With the avatar turned by 200 degrees, a direction that is left in world space by
        // mistake differs from the local one that the tests expect.
        somebody.Transform.LocalAngles = new(0, 200, 0);
        limbs = new(somebody.Transform, body, null, null);
    }

    public void Dispose()
    {
        somebody.Destroy();
        Loop.Frame(0);
    }

    [Fact]
    public void Head_ViewTurns_FollowsWithinLimits()
    {
        // Angles above 180 count as negative, so 300 turns the head to -60 and a pitch of 330
        // means -30. The head stops at a yaw of 89 and a pitch of 45, and the torso leans by at
        // most 20 degrees.
        foreach (var (yaw, pitch, headYaw, headPitch, lean) in ((float, float, float, float, float)[])
            [(0, 0, 0, 0, 0), (120, 0, 89, 0, 0), (300, 0, -60, 0, 0), (0, 30, 0, 38.7f, 20), (0, 330, 0, -38.7f, -20), (0, 80, 0, 45, 20)])
        {
            limbs.UpdateHeadRotationRemotely(yaw, pitch);
            Run(1.5f);
            var look = Direction(BodyData.PartIndex.Head, Vector3.UnitZ);
            Assert.Equal(headYaw, MathFunctions.SignedYawFromLocalDirection(look), 1f);
            Assert.Equal(headPitch, MathFunctions.PitchFromLocalDirection(look), 1f);
            // The breathing animation also moves it.
            Assert.Equal(lean, MathFunctions.PitchFromLocalDirection(Direction(BodyData.PartIndex.Torso, Vector3.UnitZ)), 2.5f);
        }
        body.BoneAnimation.StartAnimation("Dead", 0);
        Run(1.5f);
        // The last view had a pitch of 80, but a dead avatar no longer follows it: the face points
        // up.
        Assert.True(Direction(BodyData.PartIndex.Head, Vector3.UnitZ).Y > 0.9f);
    }

    [Fact]
    public void Pointing_DifferentDirections_UsesArmOnThatSide()
    {
        foreach (float yaw in (float[])[60, 350, 330, 280])
        {
            limbs.UpdatePointingRemotely(yaw, 10);
            Run(2);
            // The right arm also covers the first 20 degrees to the left, so it points at 350,
            // while 330 and 280 need the left one.
            bool isRight = yaw is < 180 or > 340;
            var right = Direction(BodyData.PartIndex.RArm, Vector3.UnitX);
            var left = Direction(BodyData.PartIndex.LArm, -Vector3.UnitX);
            // The arms extend along opposite X axes of their bones, hence the different signs. A
            // signed yaw of -80 is normalized to 280 before it is compared.
            Assert.Equal(yaw, MathFunctions.NormalizeAngle(MathFunctions.SignedYawFromLocalDirection(isRight ? right : left)), 0.5f);
            Assert.True((isRight ? left : right).Y < -0.9f);
        }
        // Two zeros end the pointing, so the left arm, which was used last, has to hang down
        // again.
        limbs.UpdatePointingRemotely(0, 0);
        Run(0.5f);
        Assert.True(Direction(BodyData.PartIndex.LArm, -Vector3.UnitX).Y < -0.9f);
    }

    [Fact]
    public void Emote_AnotherStarted_OnlyHigherPriorityInterrupts()
    {
        var started = new List<string>();
        limbs.OnEmoteStart += started.Add;
        // No time passes between these calls. Shake starts, Nod and the second Shake are refused,
        // Wave interrupts, and the last three start nothing.
        foreach (var emote in (EmoteTypes[])[EmoteTypes.Shake, EmoteTypes.Nod, EmoteTypes.Shake, EmoteTypes.Wave, EmoteTypes.Nod,
            EmoteTypes.None, (EmoteTypes)9])
            limbs.StartEmote(emote);
        Assert.Equal(["Shake", "Wave"], started);
        Run(0.5f);
        Assert.True(Direction(BodyData.PartIndex.RArm, Vector3.UnitX).Y > -0.2f);
        Run(1.5f);
        Assert.True(Direction(BodyData.PartIndex.RArm, Vector3.UnitX).Y < -0.9f);
        // The wave is over by now, so the Nod that was refused before is accepted as the third
        // start.
        limbs.StartEmote(EmoteTypes.Nod);
        Assert.Equal(3, started.Count);
    }

    /// <summary>The weapons of waving players floated in the air.</summary>
    [Fact]
    public void Wave_HoldingItem_MovesOnlyFreeArm()
    {
        Hold(0.5f);
        limbs.StartEmote(EmoteTypes.Wave);
        for (int i = 0; i < 10; i++)
        {
            Hold(0.2f);
            Assert.True(Direction(BodyData.PartIndex.RArm, Vector3.UnitX).Z > 0.9f);
            // After 0.6 seconds, the left arm must be raised for the wave, since the right one
            // holds the item.
            if (i == 2)
                Assert.True(Direction(BodyData.PartIndex.LArm, -Vector3.UnitX).Y > -0.2f);
        }

        void Hold(float seconds)
        {
            for (; seconds > 0; seconds -= 0.02f)
            {
                limbs.Hold(somebody.Transform.Forward, withBoth: false);
                Run(0.02f);
            }
        }
    }

    [Fact]
    public void Gesture_SwingsOfView_NeedsFourWithinTwoSeconds()
    {
        // 355 counts as -5, so the swings are 20, -25, 30 and -40 degrees, and the four take 1.2
        // seconds. Swings of 9 degrees are too small, and with 0.8 seconds for each angle the four
        // take 3.2 seconds, which is too slow.
        Assert.True(Swing(new(startsPositive: true), 0.3f, 355, 15, 350, 20, 340));
        Assert.True(Swing(new(startsPositive: false), 0.3f, 0, 345, 10, 340, 5));
        Assert.False(Swing(new(startsPositive: true), 0.3f, 0, 9, 0, 9, 0, 9, 0));
        Assert.False(Swing(new(startsPositive: true), 0.8f, 355, 15, 350, 20, 340));

        static bool Swing(AvatarEmoteRecogniser recogniser, float seconds, params float[] angles)
        {
            bool isSeen = false;
            foreach (float angle in angles)
            {
                // The view rests for a moment at each turning point.
                for (int i = 0; i < 2; i++)
                {
                    Loop.Frame(seconds / 2);
                    // This operator evaluates the call even if the gesture was already seen, so
                    // the recogniser gets every angle.
                    isSeen |= recogniser.HandleNewAngle(angle);
                }
            }
            return isSeen;
        }
    }

    [Fact]
    public void Flinch_AvatarIsHit_LeansAndRecovers()
    {
        var before = Crown();
        // From the left.
        limbs.Trunk.Flinch(somebody.Transform.Right, 30);
        Run(0.06f);
        // The top of the torso moves to the right, along with the hit, and has to be back half a
        // second later.
        Assert.InRange(Crown().X - before.X, 0.2f, 0.7f);
        Run(0.5f);
        Assert.Equal(before.X, Crown().X, 0.05f);
        // From directly above, there is no direction to lean in.
        limbs.Trunk.Flinch(-Vector3.UnitY, 30);
        Run(0.06f);
        Assert.Equal(before.X, Crown().X, 0.05f);

        Vector3 Crown() => Direction(BodyData.PartIndex.Torso, Vector3.UnitY);
    }

    void Run(float seconds)
    {
        for (; seconds > 0; seconds -= 0.02f)
        {
            Loop.Frame(0.02f);
            limbs.UpdateLimbRotations(somebody.Transform.Forward);
        }
    }

    /// <summary>
    /// Goes from the space of the bone through world space to that of the avatar, so the result
    /// doesn't depend on where the avatar faces.
    /// </summary>
    Vector3 Direction(BodyData.PartIndex part, Vector3 axis) =>
        somebody.Transform.DirectionToLocal(body.BodyData.GetPartBone(part).DirectionToWorld(axis));
}
