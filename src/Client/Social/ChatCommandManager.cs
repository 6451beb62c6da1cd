namespace Pavuro.Client.Social;

/// <summary>What players can ask for in the chat.</summary>
public enum ChatCommand
{
    StartNod = 0,
    StartShake = 1,
    StartWave = 2,
    HideAllUI = 3,
}

/// <summary>Who answers to commands from the chat.</summary>
public static class ChatCommandManager
{
    static Kept Callbacks => SessionState.Get<Kept>();

    public static Action? GetChatCommandCallback(ChatCommand command)
    {
        Callbacks.TryAdd(command, null);
        return Callbacks[command];
    }

    /// <summary>Takes the place of what <see cref="GetChatCommandCallback"/> returned.</summary>
    public static void UpdateChatCommandCallback(ChatCommand command, Action? callback)
    {
        if (Callbacks.ContainsKey(command))
            Callbacks[command] = callback;
    }

    public static void ChatCommandActivated(ChatCommand command) => Callbacks.GetValueOrDefault(command)?.Invoke();

    sealed class Kept : Dictionary<ChatCommand, Action?>;
}
