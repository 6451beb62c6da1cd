/*
 * Takes the text of a line only; LoggerManager's implementation adds its own name and leaves the
 * filtering to the manager.
 */
namespace Pavuro.Foundation;

public interface ILogger
{
    void Log(string message);
}
