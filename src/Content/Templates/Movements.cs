namespace Pavuro.Content;

/// <summary>
/// How figures move, for bones as <see cref="Figure"/> has them. What moves legs in a run is computed from where the feet are, so that
/// they stand still on the ground while the body passes over them.
/// </summary>
static class Movements
{
    const string Whole = "", Torso = "Torso", Head = "Head", RightArm = "RArm", LeftArm = "LArm";

    /// <summary>Of thigh and shin each, in metres.</summary>
    const float Bone = 0.32f;

    /// <summary>Longer than anybody falls: the pose lasts until something else is played.</summary>
    const float Lasting = 60;

    /// <summary>Metres a second at which the run was made.</summary>
    const float RunningSpeed = 8;

    internal static AnimationClip[] All { get; } = [Idle(), Walk(), Jump(), Swim(), Dead()];

    static AnimationClip Idle()
    {
        const float Length = 3.2f;
        return new("Idle", Length, loops: true)
        {
            { Torso, Channel.Y, Wave(Length, 0, -0.014f) }, { Torso, Channel.Pitch, Wave(Length, 0, 1.5f) }, { Head, Channel.Pitch, Wave(Length, 0, -2.5f) },
            { Head, Channel.Yaw, Curve.Smooth((0, 0), (0.9f, 5), (1.7f, 4), (2.5f, -5), (Length, 0)) },
            { RightArm, Channel.Roll, Wave(Length, 0, 5) }, { LeftArm, Channel.Roll, Wave(Length, 0, -5) },
        };
    }

    static AnimationClip Walk()
    {
        const float Length = 0.46f, Half = Length / 2;
        var run = new AnimationClip("Walk", Length, loops: true)
        {
            { Whole, Channel.Y, Curve.Linear(Sample(Length, Bounce)) },
            { Torso, Channel.Pitch, Curve.Constant(9) }, { Torso, Channel.Yaw, Wave(Length, -9, 9) }, { Head, Channel.Pitch, Curve.Constant(-7) }, { Head, Channel.Yaw, Wave(Length, 8, -8) },
            { RightArm, Channel.Yaw, Wave(Length, -62, 50) }, { RightArm, Channel.Roll, Curve.Constant(8) },
            { LeftArm, Channel.Yaw, Wave(Length, -50, 62) }, { LeftArm, Channel.Roll, Curve.Constant(-8) },
            // When the feet come down.
            { 0, "PlayFootstepAudio" }, { Half, "PlayFootstepAudio" },
        };
        AddLeg(run, "L", 0);
        AddLeg(run, "R", 0.5f);
        return run;

        void AddLeg(AnimationClip clip, string side, float shift)
        {
            clip.Add($"{side}UpLeg", Channel.Pitch, Curve.Linear(Sample(Length, share => Bend(share, shift).Thigh)));
            clip.Add($"{side}LowLeg", Channel.Pitch, Curve.Linear(Sample(Length, share => Bend(share, shift).Knee)));
        }

        (float Thigh, float Knee) Bend(float share, float shift)
        {
            var foot = FootInRun((share + shift) % 1, Length);
            return Reach(foot.Forward, foot.Height - Bounce(share) - 2 * Bone);
        }
    }

    static AnimationClip Jump() => new("Jump", Lasting)
    {
        { Torso, Channel.Pitch, Curve.Smooth((0, 12), (0.14f, -6), (0.6f, 6)) }, { Head, Channel.Pitch, Curve.Smooth((0, 0), (0.14f, -10), (0.6f, 8)) },
        { RightArm, Channel.Roll, Curve.Smooth((0, 5), (0.16f, 75), (0.5f, 95), (0.8f, 80)) }, { LeftArm, Channel.Roll, Curve.Smooth((0, -5), (0.16f, -75), (0.5f, -95), (0.8f, -80)) },
        { "RUpLeg", Channel.Pitch, Curve.Smooth((0, 10), (0.15f, -62), (0.7f, -28)) }, { "RLowLeg", Channel.Pitch, Curve.Smooth((0, 20), (0.15f, 78), (0.7f, 38)) },
        { "LUpLeg", Channel.Pitch, Curve.Smooth((0, 0), (0.15f, 22), (0.7f, 12)) }, { "LLowLeg", Channel.Pitch, Curve.Smooth((0, 10), (0.15f, 40), (0.7f, 24)) },
    };

    static AnimationClip Swim()
    {
        const float Length = 1.1f, Kick = Length / 3;
        return new AnimationClip("Swim", Length, loops: true)
        {
            // Turned about the feet, so these have to come up behind.
            { Whole, Channel.Pitch, Curve.Constant(62) }, { Whole, Channel.Z, Curve.Constant(-0.75f) }, { Whole, Channel.Y, Wave(Length / 2, 0.5f, 0.56f) },
            { Head, Channel.Pitch, Curve.Constant(-48) }, { Torso, Channel.Yaw, Wave(Length, 14, -14) },
            { RightArm, Channel.Yaw, Curve.Linear((0, 0), (Length, 360)) }, { LeftArm, Channel.Yaw, Curve.Linear((0, 180), (Length, -180)) },
            { RightArm, Channel.Roll, Curve.Constant(10) }, { LeftArm, Channel.Roll, Curve.Constant(-10) },
            { "RUpLeg", Channel.Pitch, Wave(Kick, 22, -16) }, { "LUpLeg", Channel.Pitch, Wave(Kick, -16, 22) },
            { "RLowLeg", Channel.Pitch, Wave(Kick, 4, 26) }, { "LLowLeg", Channel.Pitch, Wave(Kick, 26, 4) },
        };
    }

    static AnimationClip Dead() => new("Dead", Lasting)
    {
        { Whole, Channel.Pitch, Curve.Linear((0, 0), (0.35f, -60), (0.5f, -90), (0.6f, -84), (0.7f, -90)) }, { Whole, Channel.Y, Curve.Linear((0, 0), (0.5f, 0.2f)) },
        { RightArm, Channel.Roll, Curve.Smooth((0, 0), (0.5f, 70)) }, { LeftArm, Channel.Roll, Curve.Smooth((0, 0), (0.5f, -55)) },
        { "RUpLeg", Channel.Roll, Curve.Smooth((0, 0), (0.5f, 14)) }, { "LUpLeg", Channel.Pitch, Curve.Smooth((0, 0), (0.5f, -24)) }, { "LLowLeg", Channel.Pitch, Curve.Smooth((0, 0), (0.5f, 46)) },
    };

    /// <summary>From one value to the other and back, again and again.</summary>
    static Curve Wave(float length, float from, float to) => new(Curve.Smooth((0, from), (length / 2, to), (length, from)).Keys) { Loops = true };

    /// <summary>The hips sink while a foot stands, and rise in between.</summary>
    static float Bounce(float share) => -0.1f - 0.035f * MathF.Cos(4 * MathF.PI * (share - 0.09f));

    /// <summary>Where the foot is that comes down at 0: before the hips, and above the ground.</summary>
    static (float Forward, float Height) FootInRun(float share, float length)
    {
        const float Standing = 0.18f, Lift = 0.3f;
        float reach = RunningSpeed * length * Standing / 2;
        if (share < Standing)
            return (reach - 2 * reach * share / Standing, 0);
        // It leaves the ground and meets it again as fast as that passes.
        float swing = (share - Standing) / (1 - Standing), rest = 1 - swing, slope = -2 * reach * (1 - Standing) / Standing;
        float forward = reach * (swing * swing * (1 + 2 * rest) - rest * rest * (1 + 2 * swing)) + slope * swing * rest * (rest - swing);
        return (forward, Lift * MathF.Sin(swing * MathF.PI) * (1.15f - swing * 0.6f));
    }

    /// <summary>Degrees by which thigh and knee bend for the foot to be there, seen from the hip.</summary>
    static (float Thigh, float Knee) Reach(float forward, float height)
    {
        const float Degrees = 180 / MathF.PI;
        float distance = MathF.Min(2 * Bone, MathF.Sqrt(forward * forward + height * height));
        float knee = 2 * MathF.Acos(distance / (2 * Bone)) * Degrees;
        return (MathF.Atan2(-forward, -height) * Degrees - knee / 2, knee);
    }

    static (float, float)[] Sample(float length, Func<float, float> value)
    {
        const int Parts = 50;
        return [.. Enumerable.Range(0, Parts + 1).Select(i => (length * i / Parts, value((float)i / Parts)))];
    }
}
