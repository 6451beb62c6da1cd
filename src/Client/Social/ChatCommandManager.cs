namespace Pavuro.Client.Social;

/// <summary>Commands that players can enter in the chat.</summary>
public enum ChatCommand
{
    StartNod = 0,
    StartShake = 1,
    StartWave = 2,
    HideAllUI = 3,
}

/// <summary>Stores the handlers of chat commands.</summary>
public static class ChatCommandManager
{
    static PerSession Callbacks => SessionState.Get<PerSession>();

    public static Action? GetChatCommandCallback(ChatCommand command)
    {
        Callbacks.TryAdd(command, null);
        return Callbacks[command];
    }

    /// <summary>Replaces the callback returned by <see cref="GetChatCommandCallback"/>.</summary>
    public static void UpdateChatCommandCallback(ChatCommand command, Action? callback)
    {
        if (Callbacks.ContainsKey(command))
            Callbacks[command] = callback;
    }

    public static void ChatCommandActivated(ChatCommand command) => Callbacks.GetValueOrDefault(command)?.Invoke();

    sealed class PerSession : Dictionary<ChatCommand, Action?>;
}
