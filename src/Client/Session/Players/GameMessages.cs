/*
 * Builds and reads the small tables with byte keys that carry game messages to listeners.
 * QBNetworkGame and QBGameControllerBase store values under these keys, and the Parse methods turn
 * a table back into a typed record. Writer and parser must agree on key and type, since the casts
 * are the only check.
 */
using Pavuro.Network;

namespace Pavuro.Client.Session;

/// <summary>The contents and keys of short game messages, for example about kills.</summary>
public static class GameMessages
{
    /// <summary>The actor number of the player that the message is about.</summary>
    public const byte Actor = 0;

    public const byte UserName = 3, Achievement = 4, Text = 5, IsFriend = 6;

    /// <summary>
    /// Uses none of the keys above: AvatarKilled and ParameterTable.From decide the layout.
    /// </summary>
    public static ParameterTable MakePlayerKilledMessage(int avatarId, int killerId, PlayerKilledByType cause) =>
        ParameterTable.From(new AvatarKilled(avatarId, killerId, cause));

    /// <summary>
    /// The value must be a boxed int: a missing key, null or a boxed byte throws here.
    /// </summary>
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
