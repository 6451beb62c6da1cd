/*
 * Plays the clips through a single audio source that OnCreate adds and Play moves to the place of
 * each sound. The methods for edits go through PlayClip, which drops a sound while the source is
 * busy. Translate has its own rules, because snapping to the grid may cut off a free movement.
 * Both end in Play, which varies pitch and volume at random.
 */
namespace Pavuro.Client.Editor;

/// <summary>
/// The sounds of the editor. They share one source, and new sounds are dropped while one is playing, so that fast work isn't noisy.
/// </summary>
public sealed class AudioBuild : Component
{
    AudioSource buildSource = null!;
    /// <summary>
    /// The move value of the last movement sound that was played. A dropped sound leaves it as it
    /// was.
    /// </summary>
    float currentTranslateMoveValue;

    public required AudioClip CubeAddedClip { get; set; }

    public required AudioClip CubeRemovedClip { get; set; }

    public required AudioClip FaceMovedClip { get; set; }

    public required AudioClip EdgeMovedClip { get; set; }

    public required AudioClip VertexMovedClip { get; set; }

    public required AudioClip CubePaintedClip { get; set; }

    public required AudioClip TranslateNotGridClip { get; set; }

    public required AudioClip TranslateGridClip { get; set; }

    /// <summary>
    /// The two numbers limit the random pitch. Where both are 1, the pitch is constant and only the
    /// volume varies.
    /// </summary>
    public void CubeAdded(Vector3 position) => PlayClip(position, CubeAddedClip, 0.8f, 1.1f);

    public void CubeRemoved(Vector3 position) => PlayClip(position, CubeRemovedClip, 1, 1);

    public void FaceMoved(Vector3 position) => PlayClip(position, FaceMovedClip, 0.5f, 1.4f);

    public void EdgeMoved(Vector3 position) => PlayClip(position, EdgeMovedClip, 1, 1);

    public void VertexMoved(Vector3 position) => PlayClip(position, VertexMovedClip, 1, 1);

    public void CubePainted(Vector3 position) => PlayClip(position, CubePaintedClip, 1, 1);

    public void PlayClip(Vector3 position, AudioClip clip, float lowestPitch, float highestPitch)
    {
        if (!buildSource.IsPlaying)
            Play(position, clip, lowestPitch, highestPitch, 0.7f);
    }

    /// <summary>
    /// Plays the sound for moving an object. Snapping to the grid interrupts the sound of a free movement, which is only played once per
    /// position.
    /// </summary>
    public void Translate(float moveValue, bool toGrid, Vector3 position)
    {
        if (toGrid)
        {
            // The grid sound counts as another clip here too, so it isn't restarted while it is
            // still playing.
            if (buildSource.IsPlaying && buildSource.Clip != TranslateNotGridClip)
                return;
            Play(position, TranslateGridClip, 0.7f, 1.1f, 0.8f);
        }
        else
        {
            // An object held still keeps its value and stays silent: after 2.5 was played, another
            // 2.5 is dropped, while 2.6 plays once the source is idle.
            if (buildSource.IsPlaying || moveValue == currentTranslateMoveValue)
                return;
            Play(position, TranslateNotGridClip, 0.7f, 1.2f, 0.6f);
        }
        currentTranslateMoveValue = moveValue;
    }

    protected override void OnCreate() => buildSource = SceneObject.Create("BuildSource", Object).Add(new AudioSource
    {
        PlaysOnStart = false, SpatialBlend = 0.86f, MinDistance = 20, MaxDistance = 40, Rolloff = Rolloff.Linear,
    });

    void Play(Vector3 position, AudioClip clip, float lowestPitch, float highestPitch, float lowestVolume)
    {
        buildSource.Transform.Position = position;
        buildSource.Clip = clip;
        // The random share is at least 0 and below 1. With limits 0.5 and 1.4, a share of 0.5
        // gives a pitch of 0.95.
        buildSource.Pitch = Numbers.Lerp(lowestPitch, highestPitch, Random.Shared.NextSingle());
        buildSource.Volume = Numbers.Lerp(lowestVolume, 1, Random.Shared.NextSingle());
        buildSource.Play();
    }
}
