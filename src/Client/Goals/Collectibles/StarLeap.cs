using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;

namespace Pavuro.Client.Goals;

/// <summary>
/// The animation of a star that a player has found. It jumps above the player's head and shines. The local player's star then flies into
/// the counter; other stars burst. The star that wins the round stays during the celebration.
/// </summary>
public sealed class StarLeap : Component
{
    /// <summary>Times in seconds: the star reaches the top, leaves, and arrives at the counter; and the winning star disappears.</summary>
    const float Up = 0.4f, Leaves = 0.75f, Arrives = 1.2f, Celebrated = 2.4f;

    /// <summary>In meters, relative to the player's feet.</summary>
    const float ChestHeight = 1.2f, BeforeChest = 0.7f, TopHeight = 2.75f;

    const float FirstSize = 0.8f, Size = 1.05f, LastSize = 0.12f;

    /// <summary>Degrees per second.</summary>
    const float QuickTurn = 900, SlowTurn = 220;

    /// <summary>Distance from the camera when the star reaches the counter.</summary>
    const float CounterDistance = 4;

    const float LightComes = 0.12f, LightGoes = 0.35f;

    static readonly Curve leap = Curve.Smooth((0, 0), (0.7f, 1.12f), (1, 1));

    QBNetworkGame? game;
    QBPlayer finder = null!;
    QBAvatar avatar = null!;
    StarCounter? counter;
    float age, brightness;
    bool hasWon;

    public required Light Light { get; set; }

    /// <summary>The particles of another player's bursting star.</summary>
    public PoolEnums Sparkle { get; set; }

    /// <param name="template">Has a <see cref="StarLeap"/>.</param>
    public static void Start(SceneObject template, QBPlayer finder)
    {
        if (QBAvatar.FindSeen(finder) is not { } avatar)
            return;
        var leap = template.Copy().Get<StarLeap>()!;
        (leap.game, leap.finder, leap.avatar, leap.brightness) = (QBGameControllerBase.Game, finder, avatar, leap.Light.Intensity);
        leap.game.OnWinningConditionFulfilled += leap.OnRoundEnd;
        if (finder == QBGameControllerBase.LocalPlayer)
        {
            leap.counter = leap.game.Get<StarCounter>();
            leap.counter.Launch();
        }
        leap.Move();
    }

    protected override void LateUpdate()
    {
        age += Time.Delta;
        if (age < (hasWon ? Celebrated : Arrives) && avatar.SceneObject.OrNull() is { IsActive: true })
        {
            Move();
            return;
        }
        if (!hasWon && counter is null)
            OneShotPooledParticleSystem.Instantiate(Sparkle, Transform.Position, Transform.Rotation);
        Object.Destroy();
    }

    protected override void OnDestroy()
    {
        game?.OnWinningConditionFulfilled -= OnRoundEnd;
        Arrive();
    }

    void Move()
    {
        float way = MathF.Min(1, age / Up), size = Numbers.Lerp(FirstSize, Size, way), end = hasWon ? Celebrated : Arrives;
        var (feet, scale) = (avatar.Transform.Position, avatar.Scale.Y);
        var chest = feet + (Vector3.UnitY * ChestHeight + avatar.Transform.Forward * BeforeChest) * scale;
        var place = Vector3.Lerp(chest, feet + Vector3.UnitY * (TopHeight * scale), leap.Evaluate(way));
        if (age > Leaves && !hasWon && counter?.Goal.OrNull() is { } goal && Camera.Main is { } eye)
        {
            float gone = MathF.Pow((age - Leaves) / (Arrives - Leaves), 2);
            place = Vector3.Lerp(place, eye.ScreenToWorld(goal.ScreenPosition, CounterDistance), gone);
            size = Numbers.Lerp(size, LastSize, gone);
        }
        Transform.Position = place;
        Transform.LocalScale = new(size * (hasWon ? MathF.Min(1, (end - age) / LightGoes) : 1));
        Transform.Rotate(Vector3.UnitY, (age < Up ? QuickTurn : SlowTurn) * Time.Delta);
        Light.Intensity = brightness * Math.Clamp(MathF.Min(age / LightComes, (end - age) / LightGoes), 0, 1);
    }

    void OnRoundEnd(RoundResult? result)
    {
        hasWon = result?.Players.Contains(finder) == true;
        Arrive();
    }

    void Arrive()
    {
        counter?.Land();
        counter = null;
    }
}
