namespace Pavuro.Server;

/// <summary>Why a server can't start, as a message for the host.</summary>
public class ServerStartException(string reason, Exception? cause = null) : Exception(reason, cause)
{
    /// <summary>The reason on a full disk. Clients have a translation of it.</summary>
    public const string DiskFull = "The disk of the computer that hosts this game is full. Try again when there is space.";
}

/// <summary>Another server uses the data folder. <see cref="RunningServerFile"/> can request sessions from it.</summary>
public sealed class FolderInUseException(string folder)
    : ServerStartException($"The game or server that is using {folder} doesn't respond. End it first.");
