using System.Collections;

namespace Pavuro.Client.Accessories;

/// <summary>
/// Animates the parts of an accessory to match its wearer's movements. For unknown movements, it uses the idle animation.
/// </summary>
public sealed class AccessoryMotion : Component, IFollowsWearer
{
    internal const string Idle = "Idle";

    const float FadeSeconds = 0.2f;

    string current = "";
    Routine? following;

    public required AnimationPlayer Player { get; set; }

    public AccessoryAnimation[] Motions { get; set; } = [];

    public void OnMovement(string name)
    {
        if (Player[name] is null)
            name = Idle;
        if (name == current || !Object.IsActive)
            return;
        following?.Stop();
        current = name;
        Start(name);
        Player.CrossFade(name, FadeSeconds);
        if (!Player[name]!.Loops && Array.Find(Motions, motion => motion.When == name) is { Then.Length: > 0 } motion)
            following = StartRoutine(Follow(motion.Then, motion.Seconds / motion.Speed));
    }

    /// <summary>Repeats all animations from now on.</summary>
    public void Repeat()
    {
        foreach (var state in Player.States)
            state.Loops = true;
    }

    protected override void Start()
    {
        if (current.Length > 0)
            return;
        Start(Idle);
        Player.Play(Idle);
    }

    AnimationState Start(string name)
    {
        var state = Player[name]!;
        state.Speed = Array.FindLast(Motions, motion => motion.When == name)?.Speed ?? 1;
        return state;
    }

    /// <summary>Stopped if the wearer starts another movement first.</summary>
    IEnumerator Follow(string name, float delay)
    {
        yield return Wait.Seconds(delay);
        var state = Start(name);
        Player.Play(name);
        state.Time = state.Length / state.Speed;
    }
}
