namespace Pavuro.Client.UI;

/// <summary>
/// Plays short music for events such as winning a round. Meanwhile, the world's music is turned down. A new fanfare fades out the previous
/// one.
/// </summary>
public sealed class Fanfares : Component
{
    /// <summary>The volume of the world's music during a fanfare.</summary>
    const float BackgroundVolume = 0.15f;

    // In seconds.
    const float FadeOutSeconds = 0.3f, FadeInSeconds = 1.5f;

    /// <summary>They alternate, so that one can fade out while the other starts.</summary>
    readonly AudioSource[] players = new AudioSource[2];
    int playing;
    AudioClip? played;

    /// <summary>The music that a world plays everywhere.</summary>
    public static AudioGroup WorldMusic => SessionState.Get<PerSession>().WorldMusic;

    /// <summary>Ignores a fanfare that is already playing, because some events are reported twice within seconds.</summary>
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
        last.Volume = Numbers.MoveTowards(last.Volume, 0, Time.RealDelta / FadeOutSeconds);
        if (last.Volume == 0)
            last.Stop();
        var (goal, seconds) = players[playing].IsPlaying ? (BackgroundVolume, FadeOutSeconds) : (1, FadeInSeconds);
        WorldMusic.Volume = Numbers.MoveTowards(WorldMusic.Volume, goal, Time.RealDelta / seconds);
    }

    sealed class PerSession
    {
        public AudioGroup WorldMusic { get; } = new("World music");
    }
}
