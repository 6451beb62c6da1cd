using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Limits the time of a round.</summary>
[Kind(WorldObjectType.RoundCube)]
public sealed class QBRoundCube(WorldObjectTable data, WorldObjectMap worldObjects) : QBModeObject(data, worldObjects)
{
    const float CullingRadius = 2;

    public int DurationInMilliseconds => (int)Data!["interval"]! * 1000;

    protected override bool HasVisualsInPlaymode => false;

    /// <summary>Includes hours only if needed, for example 12:34.</summary>
    public static string MakeTimeIntoText(int milliseconds) =>
        WriteTime(stackalloc char[WinningConditionControl.MaxTime], milliseconds).ToString();

    /// <inheritdoc cref="MakeTimeIntoText"/>
    public static ReadOnlySpan<char> WriteTime(Span<char> text, int milliseconds)
    {
        var time = TimeSpan.FromSeconds(milliseconds / 1000);
        int hours = (int)time.TotalHours, length = hours > 0 ? Digits.Write(text, 0, hours, "0:") : 0;
        length = Digits.Write(text, length, time.Minutes, "00:");
        return text[..Digits.Write(text, length, time.Seconds, "00")];
    }

    /// <summary>In ms; 0 if the time is over. Between two rounds, the time of the next one.</summary>
    public int GetTimeLeft()
    {
        var game = QBGameControllerBase.Game;
        return game.IsRoundOver ? DurationInMilliseconds : unchecked(Math.Max(0,
            DurationInMilliseconds + game.NetworkGameStateListener.StartTime - QBNetworkGame.ServerTimeInMilliSeconds));
    }

    public override void Initialize()
    {
        base.Initialize();
        SetupCulling(SceneObject, CullingRadius);
    }
}
