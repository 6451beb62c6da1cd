namespace Pavuro.Client.Session;

/// <summary>What is still to be done once the session has ended.</summary>
public interface QuitBaseCallback
{
    void OnQuit();
}
