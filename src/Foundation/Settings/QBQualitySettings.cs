namespace Pavuro.Foundation;

/// <summary>
/// The graphics quality. High definition, the default on the desktop, has sun shadows; otherwise avatars get a round shadow under their
/// feet.
/// </summary>
public sealed class QBQualitySettings : Component
{
    public const int QualitySD = 0, QualityHD = 1, QualitySDAndroid = 2;

    static readonly LodData[][] lodSettings = [ShownUpTo(300), ShownUpTo(300), ShownUpTo(300)];

    [OutlivesSessions("The graphics quality doesn't depend on the session.")]
    static int currentLevel = QualityHD;

    /// <summary>Called with the new level.</summary>
    public static ref Listeners<Action<int>> onQualityLevelChanged => ref SessionState.Get<PerSession>().LevelChanged;

    public static int CurrentLevel
    {
        get => currentLevel;
        set
        {
            if (currentLevel == value)
                return;
            Atmosphere.Shadows = value == QualityHD;
            currentLevel = value;
            SessionState.Get<PerSession>().LevelChanged.All?.Invoke(value);
        }
    }

    /// <summary>The visibility and shadows of objects, by minimum distance.</summary>
    public static IReadOnlyList<LodData> CurrentLodData => lodSettings[currentLevel];

    public static void ToggleHD() => CurrentLevel = CurrentLevel == QualitySD ? QualityHD : QualitySD;

    protected override void Start() => CurrentLevel = QualityHD;

    static LodData[] ShownUpTo(float distance) => [new(0, true, true), new(distance, false, true)];

    sealed class PerSession
    {
        public Listeners<Action<int>> LevelChanged;
    }

    public readonly record struct LodData(float ActivateDistance, bool IsVisible, bool Shadows);
}
