/*
 * Drives a body with one leg frame by frame and checks the pose, events and playing state that an
 * AnimationPlayer produces from two clips. The constructor builds both objects anew for each test,
 * while the clips are static and shared. Tests start clips, advance time with Run and read the
 * result from the leg's pitch and height.
 */
using System.Numerics;

namespace Pavuro.Engine.Tests;

public class AnimationTest : EngineTest
{
    class Feet : Component
    {
        public int Steps;
        /// <summary>
        /// Called through Walk's events, which hold only the method's name, so renaming it would
        /// break the step count.
        /// </summary>
        void Footstep() => Steps++;
    }

    /// <summary>
    /// Walk's pitch is 40 times the time, so 20 at 0.5 s. Jump's Tail curve has no matching object
    /// in the body.
    /// </summary>
    static readonly AnimationClip
        walk = new("Walk", 1, loops: true) { { "Leg", Channel.Pitch, Curve.Linear((0, 0), (1, 40)) }, { 0.25f, "Footstep" },
            { 0.75f, "Footstep" } },
        jump = new("Jump", 0.5f) { { "Leg", Channel.Pitch, Curve.Constant(-20) }, { "Leg", Channel.Y, Curve.Linear((0, 0), (0.5f, 1)) },
            { "Tail", Channel.X, Curve.Constant(1) } };

    readonly SceneObject body, leg;
    readonly AnimationPlayer player;

    public AnimationTest()
    {
        body = SceneObject.Create("Body");
        leg = SceneObject.Create("Leg", body);
        // The rest height, to which Jump's curve is added: 2 + 1 gives the 3 expected below.
        leg.Transform.LocalPosition = new(0, 2, 0);
        player = body.Add(new AnimationPlayer { Clips = [walk, jump] });
        body.Add(new Feet());
    }

    /// <summary>
    /// Rounds up to whole frames: 0.5 makes four, 0.3 makes three.
    /// </summary>
    static void Run(float seconds)
    {
        for (; seconds > 0.001f; seconds -= 0.125f)
            Loop.Frame(0.125f);
    }

    /// <summary>
    /// Turns an angle such as 340 into -20, so that it can be compared with the curves.
    /// </summary>
    static float Pitch(SceneObject bone)
    {
        float pitch = bone.Transform.LocalAngles.X;
        return pitch > 180 ? pitch - 360 : pitch;
    }

    [Fact]
    public void AnimationPlayer_ClipPlaying_UpdatesBonesInEveryFrame()
    {
        Assert.False(player.Play("Dance"));
        player.Play("Walk");
        Run(0.5f);
        Assert.Equal(20, Pitch(leg), 0.01f);
        leg.Transform.LocalRotation = Quaternion.Identity;
        Run(0.25f);
        Assert.Equal(30, Pitch(leg), 0.01f);
        // Two more loops end at 0.75 s again. Within 2.75 s the two events fire six times, the
        // last one exactly at the end.
        Run(2);
        Assert.Equal(30, Pitch(leg), 0.01f);
        Assert.Equal(6, body.Get<Feet>()!.Steps);

        player["Walk"]!.Time = 0.5f;
        player["Walk"]!.Speed = 0;
        player.Sample();
        Assert.Equal(20, Pitch(leg), 0.01f);
        player.Stop();
        leg.Transform.LocalRotation = Quaternion.Identity;
        Run(1);
        Assert.Equal(0, Pitch(leg), 0.01f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void CrossFade_PreviousClipEnded_StartsFromItsLastPose()
    {
        player.Play("Jump");
        Run(1);
        Assert.False(player.IsPlaying);
        Assert.Equal(3, leg.Transform.LocalPosition.Y, 0.01f);
        player.CrossFade("Walk", 0.5f);
        // Walk has no height curve, so the leg fades back to its rest height; halfway from 3 to 2
        // is 2.5.
        Run(0.25f);
        Assert.Equal(2.5f, leg.Transform.LocalPosition.Y, 0.01f);
        Run(0.5f);
        Assert.Equal(2, leg.Transform.LocalPosition.Y, 0.01f);
        Assert.False(player.IsPlayingClip("Jump"));
    }

    [Fact]
    public void AnimationPlayer_ClipDisablesItsObject_OthersContinue()
    {
        // Copied before Vanishing is added, so only the first body switches itself off, at 0.25 s.
        var other = body.Copy();
        body.Add(new Vanishing());
        player.Play("Walk");
        other.Get<AnimationPlayer>()!.Play("Walk");
        Run(0.5f);
        Assert.False(body.IsActive);
        Assert.Equal(20, Pitch(other.Find("Leg")!), 0.01f);
    }

    class Vanishing : Component
    {
        void Footstep() => Object.SetActive(false);
    }

    [Fact]
    public void CrossFade_OtherClipPlaying_BlendsBothAndEnds()
    {
        player.Play("Walk");
        player["Walk"]!.Speed = 0;
        player["Walk"]!.Time = 0.5f;
        Run(0.125f);
        player.CrossFade("Jump", 0.25f);
        // Halfway through the fade, Walk's frozen 20 and Jump's -20 weigh the same and give 0.
        Run(0.125f);
        Assert.Equal(0, Pitch(leg), 0.01f);
        Assert.True(player.IsPlayingClip("Walk") && player.IsPlayingClip("Jump"));
        Run(0.125f);
        Assert.Equal(-20, Pitch(leg), 0.01f);
        Assert.False(player.IsPlayingClip("Walk"));
        Run(0.25f);
        Assert.False(player.IsPlaying);
        Assert.Equal(3, leg.Transform.LocalPosition.Y, 0.001f);
        player.Play("Jump");
        player.Sample();
        Assert.Equal(2, leg.Transform.LocalPosition.Y, 0.001f);
    }

    [Fact]
    public void Copy_MadeDuringJump_KeepsRestPose()
    {
        player.Play("Jump");
        Run(0.25f);
        // The leg is at 2.5 now. If the copy took that as its rest height, Sample would show 2.5
        // instead of 2.
        var copy = body.Copy();
        var other = copy.Get<AnimationPlayer>()!;
        Assert.False(other.IsPlaying);
        copy.SetActive(false);
        other.Play("Walk");
        other.Sample();
        Assert.Equal(2, copy.Find("Leg")!.Transform.LocalPosition.Y, 0.001f);
        Assert.Equal(2.5f, leg.Transform.LocalPosition.Y, 0.001f);
    }
}
