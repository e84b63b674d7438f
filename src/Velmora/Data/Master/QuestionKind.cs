namespace Velmora.Data.Master;

/// <summary>How a question is answered. The server sends these numbers; for any other there is nothing to answer.</summary>
public enum QuestionKind
{
    SingleChoice = 2,
    MultipleChoice = 3,
    FreeText = 4,
}
