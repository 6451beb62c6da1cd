/*
 * Covers two steps of avatar animation: MovementAnimation chooses what to show from a movement and
 * a velocity, and BoneAnimation plays the clips on a copied body. The tests advance the loop by
 * hand and then read bone positions or the state of clips. DelayedTime is static, so the
 * constructor sets it for each test and Dispose puts it back to 0. Animations of remote avatars
 * wait for that time, while local ones start at once.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.World;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Avatars;

/// <summary>Tests the animation of avatars.</summary>
public sealed class BoneAnimationTest : IDisposable
{
    readonly SceneObject somebody = AvatarTemplates.Body().Object.Copy();
    readonly BoneAnimation figure;

    public BoneAnimationTest()
    {
        figure = somebody.GetBelow<BoneAnimation>()!;
        TransformNetworkManager.DelayedTime = 10_000;
    }

    public void Dispose()
    {
        somebody.Destroy();
        Loop.Frame(0);
        TransformNetworkManager.DelayedTime = 0;
    }

    /// <summary>Runs and stops; slides down bumpy ice, partly in the air; then falls off its end.</summary>
    [Fact]
    public void MovementAnimation_SmallSpeedChanges_StaysTheSame()
    {
        const float Frame = 0.016f;
        var look = new MovementAnimation();
        var shown = new List<string>();
        Go("Walk", 1, new(8, 0, 0));
        // The speed falls from 8 to 0.2 in 14 frames, all with the movement Idle. Together with
        // the standing second after it, this may add only one entry to the list.
        for (float speed = 8; speed > 0; speed -= 0.6f)
            Go("Idle", Frame, new(speed, 0, 0));
        Go("Idle", 1, default);
        Go("Idle", 0.5f, new(5, -3, 0));
        for (int bump = 0; bump < 6; bump++)
        {
            Go("Idle", 0.5f, new(12, -9, 0));
            // A jump of 0.4 seconds must not interrupt the slide, whereas the last one, which
            // takes 2 seconds, has to turn into a fall.
            Go("Jump", 0.4f, new(12, -12, 0));
        }
        Go("Jump", 2, new(12, -20, 0));
        Assert.Equal(["Walk", "Idle", "Slide", "Fall"], shown);

        void Go(string movement, float seconds, Vector3 velocity)
        {
            // An entry is added only when Follow returns true, so the list holds the changes and
            // not the frames.
            for (float time = 0; time < seconds; time += Frame)
                if (look.Follow(movement, velocity, Frame, () => false))
                    shown.Add(look.Shown);
        }
    }

    [Fact]
    public void WalkAnimation_AtWalkingSpeed_FeetDoNotSlide()
    {
        const float Step = 0.005f, Speed = 8;
        figure.Attach(null, isLocal: true);
        figure.StartAnimation("Walk", 0);
        Loop.Frame(0.5f);
        Loop.Frame(0.5f);
        int stood = 0;
        foreach (string knee in (string[])["LKnee", "RKnee"])
        {
            var bone = somebody.Find(knee)!.Transform;
            // Three points 0.2 below the knee bone, from 0.1 behind it to 0.14 in front. Whichever
            // is lowest at the moment is taken as the contact with the ground.
            Vector3[] sole = [new(0, -0.2f, -0.1f), new(0, -0.2f, 0), new(0, -0.2f, 0.14f)];
            var before = Array.ConvertAll(sole, bone.ToWorld);
            for (int i = 0; i < 200; i++)
            {
                Loop.Frame(Step);
                var now = Array.ConvertAll(sole, bone.ToWorld);
                int lowest = Array.IndexOf(now, now.MinBy(point => point.Y));
                Assert.True(now[lowest].Y > -0.02f, $"{knee} sinks into the ground: {now[lowest].Y}");
                // The foot counts as standing only if its lowest point was near the ground both
                // before and after the step. This leaves out the moments when it lifts or lands.
                if (MathF.Max(now[lowest].Y, before[lowest].Y) < 0.004f)
                {
                    stood++;
                    // The body stays in place, so a standing foot has to move backward at walking
                    // speed: -0.04 in a step of 0.005 seconds is -8.
                    Assert.Equal(-Speed, (now[lowest].Z - before[lowest].Z) / Step, 1.2f);
                }
                before = now;
            }
        }
        // Of the 400 steps measured for both legs, 10 to 30 percent must be standing ones. Without
        // this, the speed check above could pass by never running.
        Assert.InRange(stood, 40, 120);
    }

    /// <summary>In play mode, the body itself moves upward, so the clip must not add to it.</summary>
    [Fact]
    public void JumpAnimation_AvatarOrPreview_OnlyPreviewMovesUp()
    {
        figure.Attach(null, isLocal: true);
        figure.StartAnimation("Jump", 10_000);
        Assert.Equal(0, Rise(), 0.001f);

        figure.Attach(null, isLocal: false);
        figure.Play("Jump");
        Assert.True(figure.IsPlaying("Jump"));
        Assert.Equal(0.45f, Rise(), 0.02f);
        // Rise lasts about a second, which is longer than the clip, so the skeleton must be back
        // at its resting height too.
        Assert.False(figure.IsPlaying("Jump"));
        Assert.Equal(0, somebody.Find("Skeleton")!.Transform.LocalPosition.Y, 0.001f);

        float Rise()
        {
            float highest = 0;
            for (float time = 0; time < 1; time += 0.02f)
            {
                Loop.Frame(0.02f);
                highest = MathF.Max(highest, somebody.Find("Skeleton")!.Transform.LocalPosition.Y);
            }
            return highest;
        }
    }

    [Fact]
    public void LocalAnimation_Changes_StartsImmediately()
    {
        figure.Attach(null, isLocal: true);
        figure.StartAnimation("Walk", 10_600);
        Assert.True(figure.IsPlaying("Walk"));
        Loop.Frame(0.2f);
        figure.StartAnimation("Walk", 10_800);
        // Starting the same animation again lets it continue at 0.2 seconds instead of going back
        // to 0.
        Assert.Equal(0.2f, figure.AvatarAnimation["Walk"]!.Time, 0.01f);

        figure.StartAnimation("Jump", 10_900);
        Assert.False(figure.IsPlaying("Walk"));
        Loop.Frame(0.3f);
        figure.StartAnimation("Idle", 11_000);
        // The Idle in between makes this a new jump. It has to begin at 0, although the previous
        // one had already run for 0.3 seconds.
        figure.StartAnimation("Jump", 11_000);
        Assert.Equal(0, figure.AvatarAnimation["Jump"]!.Time);
    }

    [Fact]
    public void RemoteAnimation_Changes_StartsWithDelayedPosition()
    {
        // States start 20 before their time stamp: 10 300 begins at 10 280 and 10 500 at 10 480.
        // One step earlier, the previous animation must still be the only one enabled.
        figure.AnimationChangeHandler(new DataDictionary { ["state"] = "Walk", ["timeStamp"] = 10_300 });
        figure.AnimationChangeHandler(new DataDictionary { ["state"] = "Swim", ["timeStamp"] = 10_500 });
        foreach (var (time, movement) in ((int, string)[])[(10_279, "Idle"), (10_280, "Walk"), (10_479, "Walk"), (10_480, "Swim")])
        {
            TransformNetworkManager.DelayedTime = time;
            // Transitions from the previous animation.
            Loop.Frame(0.01f);
            Loop.Frame(0.35f);
            Assert.Equal([movement], figure.AvatarAnimation.States.Where(state => state.Enabled).Select(state => state.Name));
        }

        // For each jump of a celebrating avatar, there is one message.
        foreach (int time in (int[])[10_600, 11_600])
        {
            // The second message repeats the state of the first, but has to play the clip again
            // because the first jump is over.
            figure.AnimationChangeHandler(new DataDictionary { ["state"] = "Jump", ["timeStamp"] = time });
            TransformNetworkManager.DelayedTime = time;
            Loop.Frame(0.01f);
            Loop.Frame(0.4f);
            Assert.True(figure.IsPlaying("Jump"));
            Loop.Frame(0.6f);
            Assert.False(figure.IsPlaying("Jump"));
        }

        figure.StartAnimation("Walk", 12_000);
        // The delayed time is still 11 600, so the walk for 12 000 is waiting. Detaching must drop
        // it, and nothing may play even at 13 000.
        figure.Detach();
        TransformNetworkManager.DelayedTime = 13_000;
        Loop.Frame(0.01f);
        Assert.False(figure.AvatarAnimation.IsPlaying);
    }
}
