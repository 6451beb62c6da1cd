namespace Pavuro.Client.UI;

/// <summary>
/// Plays what music tells, such as that a round is won. The world's own music steps back for as long, and one fanfare for the next.
/// </summary>
public sealed class Fanfares : Component
{
    /// <summary>What is left of the world's music.</summary>
    const float Rest = 0.15f;

    // In seconds.
    const float StepsBack = 0.3f, Returns = 1.5f;

    /// <summary>They take turns, so that one can fade while the other begins.</summary>
    readonly AudioSource[] players = new AudioSource[2];
    int playing;
    AudioClip? played;

    /// <summary>What a world plays everywhere.</summary>
    public static AudioGroup WorldMusic => SessionState.Get<Kept>().WorldMusic;

    /// <summary>Not over itself: what is told twice within seconds is heard once.</summary>
    internal void Play(AudioClip? fanfare)
    {
        if (players[playing].IsPlaying && played == fanfare)
            return;
        (playing, played) = (1 - playing, fanfare);
        players[playing].Stop();
        players[playing].Volume = 1;
        players[playing].PlayOnce(fanfare);
    }

    protected override void OnCreate()
    {
        for (int i = 0; i < players.Length; i++)
            players[i] = Object.Add(new AudioSource { PlaysOnStart = false });
    }

    protected override void Update()
    {
        var last = players[1 - playing];
        last.Volume = Numbers.MoveTowards(last.Volume, 0, Time.RealDelta / StepsBack);
        if (last.Volume == 0)
            last.Stop();
        var (goal, seconds) = players[playing].IsPlaying ? (Rest, StepsBack) : (1, Returns);
        WorldMusic.Volume = Numbers.MoveTowards(WorldMusic.Volume, goal, Time.RealDelta / seconds);
    }

    sealed class Kept
    {
        public AudioGroup WorldMusic { get; } = new("World music");
    }
}
