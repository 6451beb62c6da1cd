/*
 * Writes each line to the engine's log, with the logger's name in brackets before the message.
 */
namespace Pavuro.Foundation;

public sealed class EngineLogAppender : IAppender
{
    public void Log(string loggerName, string message) => Engine.Log.Info($"[{loggerName}] {message}");
}
