#pragma once
#include "framework/core/AbstractActor.h"

namespace game {
// Reads the tables when it joins its actor, and the language table again when the language changes. The derived module
// fills TableConfig. Nobody asks a table for a row before isTableLoadFinish.
class AbstractTableModule : public AbstractModule {
public:
    bool isTableLoadFinish() const { return m_IsTableLoadFinish; }
protected:
    virtual void InitPreLoadTableMetaData() = 0;
    virtual void OnTableLoadFinish() {}

    void OnComAwake() override;
private:
    void HandleTableLoadFinish();
    void SwitchLanguage();
    void OnLanguageSwitchLoadFinish();

    bool m_IsTableLoadFinish = false;
};
} // namespace game
