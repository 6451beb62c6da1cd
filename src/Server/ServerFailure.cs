namespace Pavuro.Server;

/// <summary>Why a server can't start, in a sentence for whoever wanted it to.</summary>
public class ServerFailure(string reason, Exception? cause = null) : Exception(reason, cause);

/// <summary>Another server works on the data folder: ask that one, by <see cref="RunningServer"/>.</summary>
public sealed class FolderInUseException(string folder) : ServerFailure($"Another server is at work in {folder}.");
