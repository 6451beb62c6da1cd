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
    static readonly Dictionary<ChatCommand, Action?> chatCommandCallBackDictionary = [];

    public static Action? GetChatCommandCallback(ChatCommand command)
    {
        chatCommandCallBackDictionary.TryAdd(command, null);
        return chatCommandCallBackDictionary[command];
    }

    /// <summary>Takes the place of what <see cref="GetChatCommandCallback"/> returned.</summary>
    public static void UpdateChatCommandCallback(ChatCommand command, Action? callback)
    {
        if (chatCommandCallBackDictionary.ContainsKey(command))
            chatCommandCallBackDictionary[command] = callback;
    }

    /// <summary>The session ends: nobody of its world is to be kept for a command.</summary>
    internal static void Clear() => chatCommandCallBackDictionary.Clear();

    public static void ChatCommandActivated(ChatCommand command) => chatCommandCallBackDictionary.GetValueOrDefault(command)?.Invoke();
}
