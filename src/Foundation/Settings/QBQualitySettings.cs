namespace Pavuro.Foundation;

/// <summary>
/// How much the machine is asked to draw. High definition has the sun's shade; without it figures get a round shadow under their
/// feet. The desktop starts with it.
/// </summary>
public sealed class QBQualitySettings : Component
{
    public const int QualitySD = 0, QualityHD = 1, QualitySDAndroid = 2;

    static readonly LodData[][] lodSettings = [ShownUpTo(300), ShownUpTo(300), ShownUpTo(300)];

    [OutlivesSessions("Says how the engine draws, which no session changes.")]
    static int currentLevel = QualityHD;

    /// <summary>Told the new level.</summary>
    public static ref Listeners<Action<int>> onQualityLevelChanged => ref SessionState.Get<Kept>().LevelChanged;

    public static int CurrentLevel
    {
        get => currentLevel;
        set
        {
            if (currentLevel == value)
                return;
            Atmosphere.Shadows = value == QualityHD;
            currentLevel = value;
            SessionState.Get<Kept>().LevelChanged.All?.Invoke(value);
        }
    }

    /// <summary>What is shown of things from which distance on.</summary>
    public static IReadOnlyList<LodData> CurrentLodData => lodSettings[currentLevel];

    public static void ToggleHD() => CurrentLevel = CurrentLevel == QualitySD ? QualityHD : QualitySD;

    protected override void Start() => CurrentLevel = QualityHD;

    static LodData[] ShownUpTo(float distance) => [new(0, true, true), new(distance, false, true)];

    sealed class Kept
    {
        public Listeners<Action<int>> LevelChanged;
    }

    public readonly record struct LodData(float ActivateDistance, bool IsVisible, bool Shadows);
}
