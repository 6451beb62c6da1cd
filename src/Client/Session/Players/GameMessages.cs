using Pavuro.Network;

namespace Pavuro.Client.Session;

/// <summary>Short news of the game, such as who killed whom: what each kind of them tells, and under which keys.</summary>
public static class GameMessages
{
    /// <summary>Whom the message is about, by the player's number.</summary>
    public const byte Actor = 0;

    public const byte UserName = 3, Achievement = 4, Text = 5, IsFriend = 6;

    public static ParameterTable MakePlayerKilledMessage(int avatarId, int killerId, PlayerKilledByType cause) =>
        ParameterTable.From(new AvatarKilled(avatarId, killerId, cause));

    public static PlayerJoinMessage ParsePlayerJoinMessage(IDictionary<byte, object?> message) => new((int)message[Actor]!);

    public static PlayerLeftMessage ParsePlayerLeftMessage(IDictionary<byte, object?> message) =>
        new((int)message[Actor]!, (string)message[UserName]!);

    public static CollectibleMessage ParseCollectibleMessage(IDictionary<byte, object?> message) => new((int)message[Actor]!);

    public static AchievementGetMessage ParseAchievementGetMessage(IDictionary<byte, object?> message) =>
        new((int)message[Actor]!, (AchievementType)message[Achievement]!);

    public static CheckpointMessage ParseCheckpointMessage(IDictionary<byte, object?> message) => new((int)message[Actor]!);

    public readonly record struct PlayerJoinMessage(int PlayerId);

    public readonly record struct PlayerLeftMessage(int PlayerId, string UserName);

    public readonly record struct CollectibleMessage(int PlayerId);

    public readonly record struct AchievementGetMessage(int PlayerId, AchievementType AchievementType);

    public readonly record struct CheckpointMessage(int PlayerID);
}
