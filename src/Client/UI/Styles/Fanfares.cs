namespace Pavuro.Client.UI;

/// <summary>Plays what music tells, such as that a round is won. The world's own music steps back for as long.</summary>
public sealed class Fanfares : Component
{
    /// <summary>What is left of the world's music.</summary>
    const float Rest = 0.15f;

    // In seconds.
    const float StepsBack = 0.3f, Returns = 1.5f;

    AudioSource player = null!;
    AudioClip? playing;

    /// <summary>What a world plays everywhere.</summary>
    public static AudioGroup WorldMusic => SessionState.Get<Kept>().WorldMusic;

    /// <summary>Not over itself: what is told twice within seconds is heard once.</summary>
    internal void Play(AudioClip? fanfare)
    {
        if (!player.IsPlaying || playing != fanfare)
            player.PlayOnce(fanfare);
        playing = fanfare;
    }

    protected override void OnCreate() => player = Object.Add(new AudioSource { PlaysOnStart = false });

    protected override void Update()
    {
        var (goal, seconds) = player.IsPlaying ? (Rest, StepsBack) : (1, Returns);
        WorldMusic.Volume = Numbers.MoveTowards(WorldMusic.Volume, goal, Time.RealDelta / seconds);
    }

    sealed class Kept
    {
        public AudioGroup WorldMusic { get; } = new("World music");
    }
}
